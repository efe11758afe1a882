#include "game/race/special/MonsterTruckRace.h"
#include "engine/core/time/Clock.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/wheels/WheelCollider.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/scene/assets/Template.h"
#include "game/core/ExtensionMethods.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/CarAssets.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarMaterialNames.h"
#include "game/visuals/cars/wheels/ModularWheel.h"
#include <glm/geometric.hpp>
#include <numeric>

REGISTER_COMPONENT(MonsterTruckRace, SpecialRaceBase);

static const Vec3 WheelScale(3.5f, 2.3f, 2.3f);
static constexpr float maxWheelChildSize = 45;
static constexpr float WiderTrack = 1.55f, MonsterRimSize = 0.45f;
static constexpr float RaceCarScale = 0.02f;

static const MVCarHandler& MonsterParts() {
    auto& race = DizivUzerController::instance;
    return race ? race->CarHandler() : *MVManagers::instance->mvCarhandler;
}

void MonsterTruckRace::OnStartCountDown() {
    if (!std::exchange(_instantiated, true)) Start(SetCarControllerToMonsterTruck());
}

void MonsterTruckRace::OnUpdateCar(CarController& car) {
    RigidBody& body = *car.Get<RigidBody>();
    body.SetAngularVelocity(body.AngularVelocity() * Vec3(1, 1 - yawDamping * Clock::StepLength(), 1));
}

void MonsterTruckRace::OnSpawnGhost(Car3DModel& ghostCar) {
    SetCarToMonsterTruck(&ghostCar, false, MonsterParts().ghostMaterials.Get(), 1);
    for (Vec3& offset : ghostCar.wheelOffsets) offset.x *= WiderTrack; // the playback puts the wheels there
}

void MonsterTruckRace::AttatchToCar3DModel(Car3DModel& car, const Transform*, float scale) {
    SetCarToMonsterTruck(&car, false, nullptr, scale);
}

Routine MonsterTruckRace::SetCarControllerToMonsterTruck() {
    CarController& car = *carController;
    while (!car.carModel) co_await NextFrame{};
    Car3DModel& model = *car.carModel;
    model.InstantiateDefaultWheels(true);
    car.standardColliders->SetActive(false);
    car.monsterColliders->SetActive(true);
    Transform& colliders = car.monsterColliders->transform;
    colliders.SetLocalPosition(colliders.LocalPosition() + Up * model.extraLength * 0.75f);
    car.SetWheelSkitOffsetAndWidth(model.WheelSize() * 0.01f, 0.5f);
    for (size_t i = 0; i < car.m_WheelColliders.size(); ++i) {
        AddPhysicsToWheel(*car.m_WheelColliders[i]);
        model.wheelOffsets.at(i).x *= WiderTrack;
    }
    car.m_SteerHelper = steerHelper;
    car.SetCenterOfMass({0, 0, 0.75f});
    SetCarToMonsterTruck(&model, true, nullptr, 1);
}

void MonsterTruckRace::AddPhysicsToWheel(WheelCollider& wheelCollider) const {
    Vec3 place = wheelCollider.GetTransform().LocalPosition();
    wheelCollider.GetTransform().SetLocalPosition(
        {place.x < 0 ? -1.5f : 1.5f, place.y, place.z < 0 ? -2 : 2});
    wheelCollider.SetRadius(0.8f);
    wheelCollider.SetSuspensionDistance(0.8f);
    wheelCollider.SetSuspensionSpring({10000, damper, wheelCollider.SuspensionSpring().targetPosition});
    wheelCollider.SetForceDistance(forceDistance);
    FrictionCurve forward = wheelCollider.ForwardFriction(), sideways = wheelCollider.SidewaysFriction();
    forward.extremumSlip = 0.3f;
    sideways.extremumSlip = 1.3f;
    sideways.asymptoteSlip = 1;
    sideways.stiffness = 0.75f;
    wheelCollider.SetForwardFriction(forward);
    wheelCollider.SetSidewaysFriction(sideways);
}

// --- The look

void MonsterTruckRace::SetCarToMonsterTruck(Car3DModel* car, bool carHasPhysics,
                                            const CarMaterials* materials, float scale) {
    if (!car) return;
    Transform& place = car->GetTransform();
    car->currentSpecialCarType = Car3DModel::SpecialCarType::Monster;
    car->InstantiateDefaultWheels(true);
    if (scale != 1) place.SetLocalScale(RaceCarScale);
    for (auto& wheel : car->carWheels) ResizeWheel(*wheel, carHasPhysics);
    std::vector<Object*> wheels = car->GetAllWheels();
    for (size_t i = car->carWheels.size(); i < wheels.size(); ++i)
        wheels[i]->SetActive(false); // lorries' third axle
    ChangeWheelMesh(*car, materials);
    std::vector<Vec3> hubs = GetGlobalWheelPositions(*car);
    MoveBody(*car, carHasPhysics);
    Object& suspension = AddSuspension(*car, GetGlobalWheelPositions(*car), hubs, carHasPhysics);
    if (scale != 1) place.SetLocalScale(RaceCarScale * scale);
    if (!carHasPhysics) place.SetLocalPosition(place.LocalPosition() + Up * scale * 0.5f);
    if (materials) AssignMaterialToSuspension(suspension, materials->accessoriesMaterial);
}

void MonsterTruckRace::ResizeWheel(Object& wheel, bool isPhysics) {
    Transform &slot = wheel.transform, &tyre = wheel.Child(0).transform;
    tyre.SetLocalScale(glm::clamp(tyre.LocalScale(), -maxWheelChildSize, maxWheelChildSize));
    slot.SetLocalScale(slot.LocalScale() * WheelScale);
    if (!isPhysics) slot.SetLocalPosition(slot.LocalPosition() * Vec3(WiderTrack, 1, 1));
}

void MonsterTruckRace::ChangeWheelMesh(Car3DModel& car, const CarMaterials* carMaterials) {
    for (auto& slot : car.carWheels) {
        ModularWheel& wheel = *slot->Child(0).Get<ModularWheel>();
        SkinnedRenderer& tyre = *wheel.skinnedMeshRenderer;
        tyre.SetMesh(MonsterParts().monsterWheelMesh);
        wheel.ChangeRimSize(MonsterRimSize);
        if (carMaterials && carMaterials->wheelsMaterial) AssignMaterialsToWheels(tyre, *carMaterials);
        for (auto& material : tyre.SharedMaterials())
            if (CarMaterialNames::HasLower(material, "wheel")) SetTextureToMonsterTexture(*material);
        if (slot->transform.LocalPosition().x <= 0) continue;
        // The tread is mirrored, the rim is not.
        const Vec3 mirror(1, 1, -1);
        tyre.GetTransform().SetLocalScale(tyre.GetTransform().LocalScale() * mirror);
        for (Object* child : tyre.object->Children())
            child->transform.SetLocalScale(child->transform.LocalScale() * mirror);
    }
    car.ResetWheelSize();
}

void MonsterTruckRace::AssignMaterialsToWheels(Renderer& renderer, const CarMaterials& carMaterials) {
    const MVCarHandler& parts = MonsterParts();
    bool isGhost = carMaterials.materialType == CarMaterials::MaterialType::Ghost;
    ExtensionMethods::SwapOutMaterials(
        renderer, {{"wheel", isGhost ? parts.monsterTruckGhostTireMaterial : parts.monsterTruckTireMaterial},
                   {"details", carMaterials.detailsMaterial},
                   {"accessories", carMaterials.accessoriesMaterial}});
}

void MonsterTruckRace::SetTextureToMonsterTexture(Material& material) {
    for (const char* name : {"_grip_texture", "_MainTexDark"})
        material.SetTexture(name, MonsterParts().monsterGripTexture);
}

void MonsterTruckRace::MoveBody(Car3DModel& car, bool hasPhysics) {
    Transform &root = car.GetTransform(), &body = car.GetCarBodyRenderer().GetTransform();
    if (hasPhysics)
        root.SetLocalPosition({root.LocalPosition().x, 1, root.LocalPosition().z});
    else
        body.SetLocalPosition(
            {body.LocalPosition().x, body.LocalPosition().y * 2.4f, root.LocalPosition().z});
}

// Arms and axles are two units long in races.
static void AddBar(const AssetLink<Template>& bar, Object& parent, const Vec3& from, const Vec3& to) {
    Transform& place = bar.LoadNow()->Instantiate(&parent).transform;
    place.SetPosition(from);
    place.LookAt(to);
    place.SetLocalScale({1, 1, glm::distance(from, to) / 2});
}

Object& MonsterTruckRace::AddSuspension(Car3DModel& car, const std::vector<Vec3>& globalWheelPositions,
                                        const std::vector<Vec3>& globalNewWheelPositions,
                                        bool carHasPhysics) {
    Vec3 center = GetAveragePosition(globalWheelPositions) + Up * (carHasPhysics ? 0 : 1.8f);
    Object& parent = Object::Create("suspensionParent", car.object);
    auto widened = [&](const Vec3& point, float factor) {
        return parent.transform.PointToWorld(parent.transform.PointToLocal(point) * Vec3(factor, 1, 1));
    };
    float armHeight = 0;
    for (size_t i = 0; i < globalWheelPositions.size(); ++i) {
        Vec3 hub = widened(globalNewWheelPositions[i], carHasPhysics ? 1 : 0.6f);
        Vec3 top = Lerp(globalWheelPositions[i], center, 0.8f);
        armHeight = top.y;
        AddBar(MonsterParts().monsterSuspensionTemplate, parent, top, hub);
        if (i % 2 == 0) AddBar(MonsterParts().monsterSuspensionAxle, parent, hub, widened(hub, -1));
    }
    if (!carHasPhysics) {
        Renderer& body = car.GetCarBodyRenderer();
        body.GetTransform().SetPosition(body.GetTransform().Position() -
                                        Up * 0.9f * (body.WorldBounds().Min().y - armHeight));
    }
    return parent;
}

void MonsterTruckRace::AssignMaterialToSuspension(Object& suspensionParent,
                                                  const AssetPtr<Material>& material) {
    for (Renderer* bar : suspensionParent.GetAllInChildren<Renderer>(true))
        ExtensionMethods::SwapOutMaterials(*bar, {{"accessories", material}});
}

std::vector<Vec3> MonsterTruckRace::GetGlobalWheelPositions(const Car3DModel& car) {
    std::vector<Vec3> positions;
    for (auto& wheel : car.carWheels) positions.push_back(wheel->transform.Position());
    return positions;
}

Vec3 MonsterTruckRace::GetAveragePosition(const std::vector<Vec3>& positions) {
    return std::accumulate(positions.begin(), positions.end(), Vec3(0)) / float(positions.size());
}
