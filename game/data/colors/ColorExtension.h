#pragma once
#include "engine/core/math/Color.h"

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
inline Color SetA(const Color& color, float a) { return color.WithAlpha(a); }
inline Color SetR(const Color& color, float r) { return {r, color.g, color.b, color.a}; }

inline Color LerpKeepAlpha(const Color& color, const Color& target, float share) {
    return Lerp(color, target, share).WithAlpha(color.a);
}

// Six or eight digits, with or without "#" or "0x" before them; none for any other text.
std::optional<Color> hexToColor(std::string_view hex);

// Channel by channel, alpha included.
Color Addition(const Color& a, const Color& b);
Color Subtract(const Color& a, const Color& b);
Color Multiply(const Color& a, const Color& b);
Color Divide(const Color& a, const Color& b);
Color Screen(const Color& a, const Color& b);
Color Overlay(const Color& a, const Color& b);

}
