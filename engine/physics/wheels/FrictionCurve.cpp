/*
 * Gives a tyre's grip by a parabola up to the peak and a smooth step beyond it, the same for slips
 * of either sign.
 */
#include "engine/physics/wheels/FrictionCurve.h"
#include "engine/core/math/Math.h"

// Keeps divisions by the peak finite when the extremum's slip is 0.
static constexpr float LeastSlip = 1e-3f;

float FrictionCurve::At(float slip) const {
    slip = std::abs(slip);
    float peak = std::max(extremumSlip, LeastSlip);
    if (slip < peak) {
        float t = slip / peak;
        // Halfway to the peak, t is 0.5 and the grip 0.75 of the extremum's.
        return extremumValue * t * (2 - t) * stiffness;
    }
    // An asymptote before the extremum counts as equal to it.
    float t = asymptoteSlip > peak ? Clamp01((slip - peak) / (asymptoteSlip - peak)) : 1;
    return Lerp(extremumValue, asymptoteValue, t * t * (3 - 2 * t)) * stiffness;
}

float FrictionCurve::SlopeAt(float slip) const {
    float peak = std::max(extremumSlip, LeastSlip);
    return std::max(2 * extremumValue * (1 - std::abs(slip) / peak) / peak, 0.0f) * stiffness;
}

bool FrictionCurve::IsFinite() const {
    return ::IsFinite(extremumSlip + extremumValue + asymptoteSlip + asymptoteValue + stiffness);
}
