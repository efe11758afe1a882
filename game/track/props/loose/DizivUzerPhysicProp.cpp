#include "game/track/props/loose/DizivUzerPhysicProp.h"
#include "engine/core/math/Random.h"
#include "engine/physics/Layers.h"
#include "engine/physics/RigidBody.h"
#include "game/race/DizivUzerController.h"
#include "game/race/DizivuzerSound.h"
#include "game/track/props/loose/DizivUzerCollisionEvent.h"

REGISTER_COMPONENT(DizivUzerPhysicProp);

void DizivUzerPhysicProp::OnStarted() { object->layer = Layers::LooseProps; }

void DizivUzerPhysicProp::Touch() {
    if (auto& race = DizivUzerController::instance) {
        race->raceSound->PlayImpact(impactType);
        if (!wasHit) race->CarHitObstacle(obstacleType);
    }
    HitByPlayer();
}

void DizivUzerPhysicProp::HitByPlayer() {
    if (std::exchange(wasHit, true)) return;
    auto* body = Get<RigidBody>();
    body->SetAngularVelocity(body->AngularVelocity() + Random::Direction() * Random::Range(20.0f, 30.0f));
    body->AddVelocity(Up * Random::Range(15.0f, 25.0f));
    for (auto& subscriber : subscribers)
        if (subscriber) subscriber->ObjectHit();
}
