#include "game/track/props/loose/RestingProps.h"
#include "engine/core/time/Clock.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "game/race/DizivUzerController.h"
#include "game/race/SpecialRaceBase.h"
#include "game/race/car/CarController.h"
#include "game/track/DizivUzerTrack.h"
#include "game/track/props/loose/DizivUzerPhysicProp.h"
#include <algorithm>
#include <glm/geometric.hpp>

REGISTER_COMPONENT(RestingProps);

static constexpr float PropReach = 1.6f; // from a prop's middle, when it may be touched
static constexpr float Abyss = -50;      // props that have flown off the land end here

namespace {

// The room that a driven body takes after the next step, as a line with a thickness.
struct Sweep {
    explicit Sweep(const BoxCollider& box) : forward(box.GetTransform().Forward()) {
        Bounds bounds = box.GetBox();
        Vec3 half = bounds.extents * box.GetTransform().Scale();
        middle = box.GetTransform().PointToWorld(bounds.center) * Vec3(1, 0, 1);
        if (const RigidBody* body = box.Body())
            middle += body->Velocity() * Vec3(1, 0, 1) * Clock::StepLength();
        halfLength = half.z - half.x / 2;
        reach = half.x + PropReach;
    }

    bool Reaches(const Vec3& place) const {
        Vec3 way = place * Vec3(1, 0, 1) - middle;
        if (glm::dot(way, way) > (halfLength + reach) * (halfLength + reach)) return false; // as most are
        way -= forward * std::clamp(glm::dot(way, forward), -halfLength, halfLength);
        return glm::dot(way, way) < reach * reach;
    }

    Vec3 middle, forward;
    float halfLength, reach;
};

}

void RestingProps::Prop::SetResting(bool set) {
    isResting = set;
    place = body->GetTransform().Position();
    body->SetEnabled(!set);
    collider->SetEnabled(!set);
}

void RestingProps::OnStarted() {
    for (auto* prop : object->GetAllInChildren<DizivUzerPhysicProp>()) {
        props.push_back({prop->Get<RigidBody>(), prop->Get<Collider>()});
        props.back().SetResting(true);
    }
}

void RestingProps::OnFixedStep() {
    auto& race = DizivUzerController::instance;
    if (!race || !race->currentLevelObj) return;
    Sweep car(race->carController->BodyCollider());
    std::optional<Sweep> towed;
    if (auto& special = race->currentLevelObj->currentExtraRace; special && special->GetTowedCollider())
        towed.emplace(*special->GetTowedCollider());
    auto isNear = [&](const Vec3& place) { return car.Reaches(place) || (towed && towed->Reaches(place)); };
    for (Prop& prop : props) {
        if (prop.isResting) {
            if (isNear(prop.place)) prop.SetResting(false);
            continue;
        }
        Vec3 place = prop.body->GetTransform().Position();
        if ((prop.body->IsAsleep() && !isNear(place)) || place.y < Abyss) prop.SetResting(true);
    }
}
