#include "game/social/profile/FavoriteCarStage.h"
#include "engine/core/text/Culture.h"
#include "engine/render/Camera.h"
#include "engine/render/pictures/RenderTexture.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/core/MVManagers.h"
#include "game/core/settings/MVGraphicsHandler.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/garage/profile/ZoomToCar.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarSpawner.h"

REGISTER_COMPONENT(FavoriteCarStage);

static constexpr float SlideWay = 15;

const AssetPtr<RenderTexture>& FavoriteCarStage::Open(Vec2 size) {
    if (!_carRenderTexture) {
        int samples = MVGraphicsHandler::IsLowEndDevice() ? 0 : 2;
        _carRenderTexture = MakeAsset<RenderTexture>(
            RenderTexture::Settings{.depthBits = 16,
                                    .samples = samples,
                                    .name = FillText("ShowFriend antiAliasing {0}", samples),
                                    .sizeFrom = [=] { return MVscreenresolutionHelper::ToPixels(size); }});
        renderCamera->target = _carRenderTexture;
    }
    object->SetActive(true);
    return _carRenderTexture;
}

void FavoriteCarStage::Close() {
    ClearCars();
    object->SetActive(false);
    if (_carRenderTexture) _carRenderTexture->Release();
}

void FavoriteCarStage::ClearCars() {
    spawn.Drop();
    spawning = false;
    for (auto& holder : {_carModelParent, _carModelParent2}) {
        Tweens::Cancel(*holder);
        holder->DestroyChildren();
    }
}

void FavoriteCarStage::SpawnCar(const Ptr<Car>& car, int dir, std::function<void()> onArrived) {
    spawning = true;
    auto arrive = [=, this](Car3DModel* model) {
        if (!model) {
            ClearCars(); // the old one must not pass for it
            return;
        }
        Arrive(*model, *car, dir);
        onArrived();
    };
    auto finish = spawn.Only(this, arrive, [](Car3DModel* late) {
        if (late) late->object->Destroy();
    });
    const MVCarHandler& cars = *MVManagers::instance->mvCarhandler;
    CarSpawner::SpawnCarModelRaw(
        cars.Get3DModelRefrence(*car->carData), *_tempSpawnPosition,
        [=](Car3DModel& model) { finish(&model); }, [=] { finish(static_cast<Car3DModel*>(nullptr)); });
}

void FavoriteCarStage::Arrive(Car3DModel& model, const Car& car, int dir) {
    Transform& holder = _carModelParent->transform;
    _carModelParent2->transform.SetLocalPosition(Vec3(0));
    _carModelParent2->transform.SetLocalRotation(holder.LocalRotation());
    if (_currentCarObj) _currentCarObj->object->SetParent(_carModelParent2.Get(), false);
    holder.Reset();
    holder.SetLocalPosition({float(dir) * SlideWay, 0, 0});
    holder.SetLocalScale(1);

    _currentCarObj = &model;
    model.object->SetParent(_carModelParent.Get(), false);
    model.SetCar(car);
    model.SetShouldCheckTrackVariant(false);
    model.GetTransform().Reset();
    model.CreateShadow(false);
    model.ScaleBy(1.5f);
    // Measured at half its size, the points come to lie where the grown car ends.
    holder.SetLocalScale(0.5f);
    _zoomToCar->ZoomToACar(&model, true);
    holder.SetLocalEuler({0, 210, 0});
    Slide(dir);
}

void FavoriteCarStage::Slide(int dir) {
    Tweens::Scale(*_carModelParent, 1, 0.25f).With(Ease::Spring).Unscaled();
    Tweens::MoveLocalAxis(*_carModelParent, 0, 0, 0.4f).With(Ease::QuadInOut).Unscaled();
    Tweens::MoveLocalAxis(*_carModelParent2, 0, float(dir) * -SlideWay, 0.4f)
        .With(Ease::QuadInOut)
        .Unscaled()
        .OnComplete([this] {
            _carModelParent2->DestroyChildren();
            spawning = false;
        });
}

void FavoriteCarStage::Bttn_JumpCurrentCar() {
    if (_currentCarObj) _currentCarObj->CarJump(true);
}
