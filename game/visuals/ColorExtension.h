#pragma once
#include "engine/core/Color.h"

// Colours by hue (degrees; -1 for greys), saturation and value (0 to 1).
namespace ColorExtension {

struct Hsv {
    float h = -1, s = 0, v = 0;
};
Hsv ColorToHSV(const Color& color);
Color ColorFromHSV(float h, float s, float v, float a = 1);

inline float GetH(const Color& color) { return ColorToHSV(color).h; }
inline float GetS(const Color& color) { return ColorToHSV(color).s; }
inline float GetV(const Color& color) { return ColorToHSV(color).v; }
// The same colour with another share; the transparency stays.
Color SetH(const Color& color, float h);
Color SetS(const Color& color, float s);
Color SetV(const Color& color, float v);

inline Color LerpKeepAlpha(const Color& color, const Color& target, float share) {
    return Lerp(color, target, share).WithAlpha(color.a);
}

}
