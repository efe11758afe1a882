/*
 * Runs a timed value through a curve into the blend shape, ignoring further gusts until it ends.
 */
#include "game/track/props/reacting/RaceObjectEffectWindGauge.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"

REGISTER_COMPONENT(RaceObjectEffectWindGauge);

void RaceObjectEffectWindGauge::BlowWind() {
    if (Tweens::IsTweened(*this)) return;
    Tweens::Value(this, 0, 1, lerpTime, [this](float share) { SetFilled(changeOverTime.At(share)); });
}

void RaceObjectEffectWindGauge::ResetWind() { SetFilled(0); }

void RaceObjectEffectWindGauge::SetFilled(float share) {
    // The shape works backwards: a share of 0.25 gives a weight of 75.
    Get<SkinnedRenderer>()->SetBlendShape(0, 100 - share * 100);
}
