#pragma once
#include "engine/core/math/Color.h"

// How different two colours look: the CIEDE2000 difference.
namespace CieDe2000Comparison {

// CIE L*a*b*, seen in daylight (D65).
struct Lab {
    double L = 0, A = 0, B = 0;
};

Lab RGBtoLAB(const Color& color);
double Compare(const Lab& first, const Lab& second);
double Compare(const Color& first, const Color& second);

}
