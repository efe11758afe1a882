#include "game/garage/profile/CarStage.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Object.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/garage/profile/ZoomToCar.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarSpawner.h"
#include "game/visuals/stages/CustomCameraProjection.h"

REGISTER_COMPONENT(CarStage);

void CarStage::OnEnabled() {
    if (MVscreenresolutionHelper::IsTabletMode()) projection->yOffset = 0.25f;
}

void CarStage::RemoveCar() {
    spawn.Drop();
    if (model) model->object->Destroy();
}

void CarStage::SpawnCar(const Ptr<Car>& car, std::function<void(Car3DModel&)> onSpawned) {
    RemoveCar();
    auto show = [=, this](Car3DModel& arrived) {
        Place(arrived, *car);
        if (onSpawned) onSpawned(arrived);
    };
    const MVCarHandler& cars = *MVManagers::instance->mvCarhandler;
    CarSpawner::SpawnCarModelRaw(cars.Get3DModelRefrence(*car->carData), *carModelTransform,
                                 spawn.Only(this, show, [](Car3DModel& late) { late.object->Destroy(); }));
}

void CarStage::Place(Car3DModel& arrived, const Car& car) {
    model = &arrived;
    carModelTransform->transform.SetLocalEuler({0, 190, 0});
    arrived.SetCar(car);
    arrived.SetShouldCheckTrackVariant(false);
    arrived.GetTransform().SetLocalPosition(Vec3(0));
    arrived.GetTransform().SetLocalRotation(NoRotation);
    arrived.CreateShadow(false);
    cameraFirstFrame->SetActive(false);
    _zoomToCar->ZoomToACar(&arrived, true);
    RaiseSignOver(arrived);
}

// Else a tall one would hide it.
void CarStage::RaiseSignOver(const Car3DModel& car) {
    constexpr float LowRoof = 1.45f, Rise = 1.9f; // it stands twice as far from the camera
    float roof = car.GetCarBodyRenderer().WorldBounds().Max().y - GetTransform().Position().y;
    sign->transform.SetLocalPosition(Up * (std::max(roof - LowRoof, 0.0f) * Rise));
}

void CarStage::SetBackground(const CarTag& tag) {
    _carBackgroundTagMask->SetSprite(tag.tagSprite);
    _carBackgroundTagColor->SetSprite(tag.tagBackgroundSprite);
    Color light = Lerp(tag.tagColor, Color(1, 1, 1), 0.3f); // so that the sign stands out
    _carBackgroundTagColor->SetColor(light.WithAlpha(_carBackgroundTagColor->GetColor().a));
}

void CarStage::ShowHall(bool shown) {
    hall->SetActive(shown);
    _carBackgroundTagMask->object->SetActive(shown);
}

void CarStage::ResetCamera() {
    cameraTransform->transform.SetPosition(cameraFirstFrame->transform.Position());
    cameraTransform->transform.SetRotation(cameraFirstFrame->transform.Rotation());
    cameraFirstFrame->SetActive(true);
}

void CarStage::DisableCameras() { cameraTransform->SetActive(false); }
