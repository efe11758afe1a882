/*
 * Each frame runs the one behaviour that mode selects. Random alternates between a turn and a
 * wait: TurnRandomly ends a turn and sets a timer, which calls PickRandomTarget for the next.
 * Progress turns by the change in a smoothed lap share, and the two facing modes do nothing
 * without a target.
 */
#include "game/track/props/moving/RaceObjectEffectRotateTowardsCar.h"
#include "engine/core/Log.h"
#include "engine/core/math/Random.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/track/props/moving/LapProgress.h"

REGISTER_COMPONENT(RaceObjectEffectRotateTowardsCar);

void RaceObjectEffectRotateTowardsCar::TrackObject(Object* car) {
    mode = RotationMode::Track;
    target = car;
}

void RaceObjectEffectRotateTowardsCar::LookAtTarget(Object* car) {
    mode = RotationMode::LookAt;
    target = car;
}

void RaceObjectEffectRotateTowardsCar::OnStarted() {
    PickRandomTarget();
    GetTransform().TurnInWorld(Up, -offset);
}

void RaceObjectEffectRotateTowardsCar::OnUpdate() {
    switch (mode) {
    case RotationMode::Track:
    case RotationMode::LookAt:
        return Face();
    case RotationMode::Random:
        return TurnRandomly();
    case RotationMode::Progress:
        return TurnWithProgress();
    case RotationMode::Linear:
        return Log::Plain("Linear is not yet implemented");
    case RotationMode::None:
        return;
    }
}

void RaceObjectEffectRotateTowardsCar::Face() {
    if (!target) return;
    Transform& place = GetTransform();
    place.LookAt(target->transform.Position());
    // A yaw of 80 degrees with a multiplier of 0.5 ends up as 40; LookAt keeps the full turn.
    if (mode == RotationMode::Track) place.SetEuler(place.EulerAngles() * Vec3(1, rotationMultiplier, 1));
}

void RaceObjectEffectRotateTowardsCar::PickRandomTarget() {
    newYaw += Random::Range(-maximumAngle / 2, maximumAngle / 2);
    // The speed scales with the angle, so that turns last alike: 90 degrees at speed 36 give 9
    // degrees a second, thus 10 seconds.
    modifiedSpeed = AngleBetween(GetTransform().Rotation(), AngleAxis(newYaw, Up)) / 360 * speed;
    shouldRandomlyRotate = true;
}

void RaceObjectEffectRotateTowardsCar::TurnRandomly() {
    if (!shouldRandomlyRotate) return;
    Quat wanted = AngleAxis(newYaw, Up);
    GetTransform().SetRotation(
        RotateTowards(GetTransform().Rotation(), wanted, Clock::FrameTime() * modifiedSpeed));
    if (AngleBetween(GetTransform().Rotation(), wanted) >= 1) return;
    // Cleared before the wait, or each further frame would set another timer.
    shouldRandomlyRotate = false;
    Tweens::Call(this, Random::Range(minTimeBetweenMovement, maxTimeBetweenMovement),
                 [this] { PickRandomTarget(); });
}

void RaceObjectEffectRotateTowardsCar::TurnWithProgress() {
    auto lap = LapProgress::Now();
    if (!lap) return;
    float percentage = lap->isReversed ? 1 - lap->percent : lap->percent;
    // It trails the car, and so may be well short of the lap's end when the car begins anew.
    if (rotationLerped - percentage > 0.5f) --rotationLerped;
    // After the wrap 0.95 has become -0.05 and rises on towards 0.02 rather than turning back.
    // Only the difference is applied, so that the rotation the object started with is kept.
    float previous = std::exchange(rotationLerped, Lerp(rotationLerped, percentage, Clock::FrameTime()));
    GetTransform().TurnInWorld(Up, (rotationLerped - previous) * -360);
}
