#include "game/visuals/stages/MVRenderTexture.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/render/Camera.h"
#include "engine/render/screen/Quality.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/core/ExtensionMethods.h"
#include "game/core/settings/MVLocalSettings.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/races/Track.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarSpawner.h"

REGISTER_COMPONENT(MVRenderTexture);

const AssetPtr<RenderTexture>& MVRenderTexture::GetRenderTexture() {
    if (renderTexture) return renderTexture;
    renderTexture =
        MakeAsset<RenderTexture>(RenderTexture::Settings{.samples = Quality::samples,
                                                         .name = "MVRenderTexture",
                                                         .sizeFrom = MVscreenresolutionHelper::StageSize});
    renderTextureCamera->target = renderTexture;
    return renderTexture;
}

void MVRenderTexture::OnStarted() { GetRenderTexture(); }

static void Place(Object& shown, Object& parent) {
    shown.SetParent(&parent, false);
    ExtensionMethods::ResetTransform(shown.transform);
}

void MVRenderTexture::BeginShow() {
    GetRenderTexture();
    DestroyAll(shown);
    _cameraParentObj->SetActive(true);
    showing.Drop();
}

void MVRenderTexture::ShowCar(const std::string& uni_key, bool useOwnCars,
                              const std::optional<Color>& overrideColor) {
    BeginShow();
    _directionalLight->SetActive(Track::currentTrackVariant != TrackVariant::Night);
    CarSpawner::SpawnCarModel(uni_key, *_carParent, useOwnCars,
                              showing.Only(
                                  this,
                                  [this, overrideColor](Car3DModel& car) { ShowArrived(car, overrideColor); },
                                  [](Car3DModel& car) { car.object->Destroy(); }));
}

void MVRenderTexture::ShowArrived(Car3DModel& car, const std::optional<Color>& overrideColor) {
    Transform& place = car.GetTransform();
    shown.emplace_back(car.object);
    car.SetShouldCheckTrackVariant(false);
    Vec3 position = place.LocalPosition(), scale = place.LocalScale();
    place.SetLocalPosition({-position.x, position.y, position.z});
    if (!MVLocalSettings::disableShadows) car.CreateShadow(false); // else it has come with one
    if (overrideColor)
        car.OverrideMaterialsToColor(*overrideColor);
    else
        CarSpawner::AddSmokeWheelsRandomMovement(car);
    place.SetLocalScale(scale * 0.1f);
    Tweens::Scale(*car.object, scale, 0.25f).With(Ease::Spring);
    place.SetLocalEuler({0, -7.5f, 0});
    Tweens::Rotate(*car.object, NoRotation, 1.2f).With(Ease::QuadOut);
}

void MVRenderTexture::ShowCenter3DObj(Object& center) {
    BeginShow();
    Place(center, *_center3DObjParent);
    shown.emplace_back(&center);
}

void MVRenderTexture::Show3DObject(Object* extra) {
    if (!extra) return;
    Place(*extra, *_3dObjParent);
    extras.emplace_back(extra);
}

void MVRenderTexture::DisableAfter(int milliseconds) {
    MainQueue::After(milliseconds, showing.Only(this, &MVRenderTexture::HideRenderTextureObjs));
}

void MVRenderTexture::HideRenderTextureObjs() {
    showing.Drop();
    DestroyAll(shown);
    DestroyAll(extras);
    ClearRenderTexture();
}

// Who still shows the picture must not see the old one.
void MVRenderTexture::ClearRenderTexture() {
    if (!renderTexture) return;
    if (_cameraParentObj) _cameraParentObj->SetActive(false);
    renderTexture->Release();
}
