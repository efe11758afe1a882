/*
 * Keeps props out of the physics until the car comes near. All start at rest, with body and
 * collider off; each fixed step wakes those the car may reach and puts back those that have fallen
 * asleep away from it or dropped too low.
 */
#include "game/race/props/RestingProps.h"
#include "engine/core/time/Clock.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/colliders/Collider.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"
#include "game/race/props/DizivUzerPhysicProp.h"
#include <algorithm>
#include <glm/geometric.hpp>

REGISTER_COMPONENT(RestingProps);

static constexpr float HalfCarLength = 2.5f;
static constexpr float Reach = 3;   // from the car's middle line to a prop's middle, when they may touch
static constexpr float Abyss = -50; // props that have flown off the land end here

void RestingProps::Prop::SetResting(bool set) {
    isResting = set;
    // Noted on each change, so a prop that was knocked away is later looked for where it came to
    // lie.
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
    if (!race) return;
    const Transform& car = race->carController->GetTransform();
    // The car's position one step ahead, so that the collider is on before the car gets there.
    Vec3 next = car.Position() + race->carController->Get<RigidBody>()->Velocity() * Clock::StepLength();
    Vec3 forward = car.Forward();
    float halfLength = HalfCarLength * car.LocalScale().z;
    auto isNear = [&](const Vec3& place) {
        Vec3 way = place - next;
        // Takes off the part along the car's length, leaving the distance to its middle line. At
        // scale 1, a prop 5 straight ahead is 2.5 from the line and near; one 6 ahead is 3.5 away
        // and is not.
        way -= forward * std::clamp(glm::dot(way, forward), -halfLength, halfLength);
        return glm::dot(way, way) < Reach * Reach;
    };
    for (Prop& prop : props) {
        if (prop.isResting) {
            if (isNear(prop.place)) prop.SetResting(false);
            continue;
        }
        Vec3 place = prop.body->GetTransform().Position();
        // A sleeping prop beside the car stays awake, or it would be switched off and on in turn.
        if ((prop.body->IsAsleep() && !isNear(place)) || place.y < Abyss) prop.SetResting(true);
    }
}
