#include "game/visuals/cars/CarSpawner.h"
#include "engine/render/effects/Particles.h"
#include "engine/scene/assets/Template.h"
#include "game/core/MVManagers.h"
#include "game/core/settings/MVLocalSettings.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/colors/ColorExtension.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/motion/RandomCarMovement.h"

static const MVCarHandler& Cars() { return *MVManagers::instance->mvCarhandler; }

void CarSpawner::SpawnCarModel(const std::string& uni_key, Object& parent, bool usePlayerCars,
                               OnGetCar onGetCar, OnFailed onFailed) {
    Ptr<Car> owned = usePlayerCars ? Car::GetCarOfType(uni_key) : nullptr;
    Ptr<CarData> record = owned ? owned->carData : MVCarHandler::GetUnicarCarData(uni_key);
    SpawnCarModel(
        Cars().Get3DModelRefrence(*record), parent,
        [record, onGetCar = std::move(onGetCar)](Car3DModel& car) {
            car.SetCar(*record);
            if (onGetCar) onGetCar(car);
        },
        std::move(onFailed));
}

void CarSpawner::SpawnCarModelRaw(const AssetLink<Template>& reference, Object& parent, OnGetCar onGetCar,
                                  OnFailed onFailed) {
    InstantiateLater(
        reference, parent,
        [onGetCar = std::move(onGetCar)](Object& made) {
            made.transform.SetLocalRotation(NoRotation);
            made.transform.SetPosition(Vec3(0));
            if (onGetCar) onGetCar(*made.Get<Car3DModel>());
        },
        std::move(onFailed));
}

void CarSpawner::SpawnCarModel(const AssetLink<Template>& reference, Object& parent, OnGetCar onGetCar,
                               OnFailed onFailed) {
    SpawnCarModelRaw(
        reference, parent,
        [onGetCar = std::move(onGetCar)](Car3DModel& car) {
            Transform& place = car.GetTransform();
            if (car.largeCar) place.SetLocalScale(place.LocalScale() * 0.8f);
            float width = car.GetCarBodyRenderer().WorldBounds().Size().x;
            place.SetLocalPosition({width / 13, car.largeCar ? 0.1f : -0.025f, 0});
            if (MVLocalSettings::disableShadows) car.CreateShadow(true);
            if (onGetCar) onGetCar(car);
        },
        std::move(onFailed));
}

void CarSpawner::AddSmokeWheelsRandomMovement(Car3DModel& carInstance,
                                              const std::optional<Color>& smokeColor) {
    AddSmoke(carInstance, smokeColor);
    AddRandomCarMovement(carInstance, 1, 0);
    AddWheelRotation(carInstance, 10, 0);
}

void CarSpawner::AddSmoke(Car3DModel& carInstance, const std::optional<Color>& smokeColor) {
    for (size_t i = 0; i < 4; ++i) {
        auto& source = i < 2 ? Cars().frontWheelParticles : Cars().backWheelParticles;
        Object& smoke = source.LoadNow()->Instantiate(carInstance.object);
        smoke.transform.SetPosition(carInstance.carWheels.at(i)->transform.Position());
        Vec3 place = smoke.transform.LocalPosition();
        smoke.transform.SetLocalPosition({place.x, 0, place.z});
        if (auto* particles = smoke.GetInChildren<Particles>(true))
            carInstance.wheelParticles.emplace_back(particles);
    }
    if (!smokeColor || carInstance.wheelParticles.empty()) return;
    auto material = carInstance.wheelParticles[0]->OwnMaterial()->Copy();
    material->SetColor(*smokeColor);
    material->SetColor("_ColorDark",
                       ColorExtension::SetV(*smokeColor, ColorExtension::GetV(*smokeColor) - 0.1f));
    for (auto& particles : carInstance.wheelParticles) particles->SetMaterial(material);
}

void CarSpawner::AddRandomCarMovement(Car3DModel& carInstance, float amount, float bodyTilt) {
    auto& movement = carInstance.object->Add<RandomCarMovement>();
    movement.yOffset = amount * 4;
    movement.SetBodyTilt(bodyTilt);
}

void CarSpawner::AddWheelRotation(Car3DModel& carInstance, float speed, float wheelOffset) {
    if (speed == 0) return;
    carInstance.AddRotationToWheels(speed);
    if (wheelOffset != 0) carInstance.AddRotationOffset(wheelOffset);
}
