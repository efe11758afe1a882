#pragma once
#include "engine/core/Fields.h"

// How much of its load a tyre holds by, over its slip: rises to the extremum, falls to the asymptote and
// stays there.
struct FrictionCurve {
    float extremumSlip = 0.4f, extremumValue = 1, asymptoteSlip = 0.8f, asymptoteValue = 0.5f, stiffness = 1;

    float At(float slip) const;
    // The rise of At, 0 where it falls.
    float SlopeAt(float slip) const;
    bool IsFinite() const;

    FIELDS(extremumSlip, extremumValue, asymptoteSlip, asymptoteValue, stiffness)
};
