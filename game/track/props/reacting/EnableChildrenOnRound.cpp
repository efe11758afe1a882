/*
 * Waits for the race to report a pass of the race line, then either switches everything on or,
 * with useCollider, only unlocks EnableChildrenFromCollider. If there is no race at the start it
 * does not subscribe and stays idle.
 */
#include "game/track/props/reacting/EnableChildrenOnRound.h"
#include "engine/core/math/Random.h"
#include "engine/scene/motion/Tween.h"
#include "game/race/DizivUzerCamera.h"
#include "game/race/DizivUzerController.h"
#include "game/visuals/lights/LightGlow.h"

REGISTER_COMPONENT(EnableChildrenOnRound);

void EnableChildrenOnRound::OnStarted() {
    using State = DizivUzerController::RoundsState;
    auto& race = DizivUzerController::instance;
    if (!race) return;
    race->onPassRaceline.Add(this, [this](State state) {
        // With enableOnlyOnLastRound set, a pass in any state but SecondLast changes nothing.
        if (enableOnlyOnLastRound && state != State::SecondLast) return;
        if (useCollider)
            isAllowedToEnable = true;
        else
            EnableChildren();
    });
}

void EnableChildrenOnRound::EnableChildrenFromCollider() {
    if (isAllowedToEnable) EnableChildren();
}

void EnableChildrenOnRound::EnableChildren() {
    // Each child draws its own delay, so they appear scattered over half a second, while the lamps
    // and the camera shake begin at once.
    for (Object* child : object->Children())
        Tweens::Call(child, Random::Range(0.0f, 0.5f), [child] { child->SetActive(true); });
    for (auto& light : lights) light->TurnOn();
    DizivUzerController::instance->dizivUzerCamera->StartShake(0.75f, 0.29f);
}
