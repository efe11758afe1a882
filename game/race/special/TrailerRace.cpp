#include "game/race/special/TrailerRace.h"
#include "engine/core/math/Random.h"
#include "engine/physics/Layers.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/physics/joints/HingeJoint.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"
#include "game/race/ghost/DizivUzerReplay.h"
#include "game/race/special/Cargo.h"
#include <glm/geometric.hpp>

REGISTER_COMPONENT(TrailerRace, TowingRace);

static constexpr float packageOutThreshold = 4.5f; // squared distance

void TrailerRace::OnStartCountDown() {
    if (IsHitched()) return;
    auto& hinge = carController->object->Add<HingeJoint>();
    hinge.axis = -Up;
    hinge.limits = HingeLimits{.min = -45, .max = 45, .bounciness = 1, .bounceSpeed = 1};
    Hitch(hinge);
    for (Object* place : spawnPos->Children()) cargos.emplace_back(&cargoPrefab->Instantiate(place));
}

void TrailerRace::OnUpdateCar(CarController& car) {
    TowingRace::OnUpdateCar(car);
    if (!IsHitched() || dizivUzerController->inCountDown || !dizivUzerController->IsRaceGoing()) return;
    ShakeCargo();
    CheckForPackages();
}

// A jolt breaks one box loose at most.
void TrailerRace::ShakeCargo() {
    Vec3 velocity = trailerObj->Get<RigidBody>()->VelocityAt(spawnPos->transform.Position());
    Vec3 before = std::exchange(lastVelocity, velocity);
    if (IsCarried()) return;
    for (auto& box : cargos)
        if (box && box->Get<Cargo>()->Shake(before, velocity)) return box->SetParent(object);
}

void TrailerRace::CheckForPackages() {
    Vec3 middle = spawnPos->transform.Position();
    for (auto& box : cargos) {
        if (!box) continue;
        Vec3 way = box->transform.Position() - middle;
        if (glm::dot(way, way) <= packageOutThreshold) continue;
        dizivUzerController->raceReplay->AddExtraEventTime();
        box = nullptr;
        return;
    }
}

void TrailerRace::OnSpawnGhost(Car3DModel&) { trailerReplayObj->SetActive(true); }

void TrailerRace::OnSpecialEvent() {
    if (replayCargos.empty()) return;
    Start(ThrowBox(replayCargos.front()));
    replayCargos.erase(replayCargos.begin());
}

Routine TrailerRace::ThrowBox(Ref<Object> box) {
    box->SetParent(object);
    box->layer = Layers::ThrownParts;
    box->Add<BoxCollider>();
    box->Add<RigidBody>().AddForce(
        Vec3(Random::Range(-25, 25), Random::Range(200, 300), Random::Range(-25, 25)));
    co_await Seconds(4);
    box->SetActive(false);
}

void TrailerRace::AttatchToCar3DModel(Car3DModel& car, const Transform* rotationReference, float scale) {
    HangBehind(trailerVisualsPrefab->Instantiate(), car, rotationReference, scale);
}
