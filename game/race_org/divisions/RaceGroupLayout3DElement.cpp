#include "game/race_org/divisions/RaceGroupLayout3DElement.h"
#include "engine/render/Renderer.h"
#include "game/core/settings/MVLocalSettings.h"
#include "game/data/cars/BaseInventoryItem.h"
#include "game/data/cars/CarAssets.h"
#include "game/data/colors/CarColor.h"
#include "game/race/SpecialRaceBase.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarSpawner.h"

REGISTER_COMPONENT(RaceGroupLayout3DElement, Layout3DElement);

void RaceGroupLayout3DElement::SetBackgroundColor(const Color& ground, const Color& dark) {
    auto material = _ground->SharedMaterials().at(0)->Copy();
    material->SetColor(ground);
    material->SetColor("_ColorDark", dark);
    _ground->SetMaterial(material);
    _background->SetMaterial(material);
    SetCameraBackgroundColor(ground.WithAlpha(0));
}

void RaceGroupLayout3DElement::DisableGround() {
    _ground->SetEnabled(false);
    _background->SetEnabled(false);
}

void RaceGroupLayout3DElement::InstantiateCars() {
    for (size_t i = 0; i < std::min(cars.size(), carPositions.size()); ++i)
        CarSpawner::SpawnCarModel(cars[i].carVisuals->carModelkAdressablePath, *carPositions[i],
                                  [this, look = cars[i]](Car3DModel& car) { Dress(car, look); });
}

void RaceGroupLayout3DElement::Dress(Car3DModel& car, const RaceGroupCarClass& look) const {
    car.GetTransform().Reset();
    car.SetCarColor(*look.carColor);
    if (!MVLocalSettings::disableShadows) car.CreateShadow(false);         // else it has come with one
    if (specialRace) specialRace->AttatchToCar3DModel(car, nullptr, 0.5f); // cars in races are twice as large
    if (look.addDust) CarSpawner::AddSmoke(car);
    CarSpawner::AddWheelRotation(car, look.wheelRotationSpeed, look.wheelRotationOffset);
    CarSpawner::AddRandomCarMovement(car, look.bumpingAmount, look.carBodyTilt);
    car.SetPlate("");
    for (auto& item : look.accessories) car.AddAccessory(item->key);
}
