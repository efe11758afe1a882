#include "game/data/colors/ColorExtension.h"
#include <algorithm>
#include <cmath>
#include <functional>

ColorExtension::Hsv ColorExtension::ColorToHSV(const Color& color) {
    float max = std::max({color.r, color.g, color.b}), range = max - std::min({color.r, color.g, color.b});
    if (NearlyEqual(max, 0) || NearlyEqual(range, 0)) return {-1, 0, max};
    float sector = color.r == max   ? (color.g - color.b) / range
                   : color.g == max ? 2 + (color.b - color.r) / range
                                    : 4 + (color.r - color.g) / range;
    return {sector < 0 ? 60 * sector + 360 : 60 * sector, range / max, max};
}

Color ColorExtension::ColorFromHSV(float h, float s, float v, float a) {
    if (s == 0) return {v, v, v, a};
    int sector = int(h / 60);
    float share = h / 60 - float(sector);
    float low = v * (1 - s), falling = v * (1 - s * share), rising = v * (1 - s * (1 - share));
    switch (sector) {
    case 0:
        return {v, rising, low, a};
    case 1:
        return {falling, v, low, a};
    case 2:
        return {low, v, rising, a};
    case 3:
        return {low, falling, v, a};
    case 4:
        return {rising, low, v, a};
    default:
        return {v, low, falling, a};
    }
}

Color ColorExtension::SetH(const Color& color, float h) {
    Hsv hsv = ColorToHSV(color);
    return ColorFromHSV(h > 360 ? std::fmod(h, 360.0f) : h, hsv.s, hsv.v, color.a);
}

Color ColorExtension::SetS(const Color& color, float s) {
    Hsv hsv = ColorToHSV(color);
    return ColorFromHSV(hsv.h, s, hsv.v, color.a);
}

Color ColorExtension::SetV(const Color& color, float v) {
    Hsv hsv = ColorToHSV(color);
    return ColorFromHSV(hsv.h, hsv.s, v, color.a);
}

std::optional<Color> ColorExtension::hexToColor(std::string_view hex) {
    if (hex.starts_with("0x")) hex.remove_prefix(2);
    if (hex.starts_with('#')) hex.remove_prefix(1);
    return Color::Parse("#" + std::string(hex));
}

template <class Apply> static Color Blend(const Color& a, const Color& b, Apply apply) {
    return {apply(a.r, b.r), apply(a.g, b.g), apply(a.b, b.b), apply(a.a, b.a)};
}

static float ApplyScreen(float a, float b) { return 1 - (1 - a) * (1 - b); }
static float ApplyOverlay(float a, float b) { return a < 0.5f ? 2 * a * b : 1 - 2 * (1 - a) * (1 - b); }

Color ColorExtension::Addition(const Color& a, const Color& b) { return Blend(a, b, std::plus()); }
Color ColorExtension::Subtract(const Color& a, const Color& b) { return Blend(a, b, std::minus()); }
Color ColorExtension::Multiply(const Color& a, const Color& b) { return Blend(a, b, std::multiplies()); }
Color ColorExtension::Divide(const Color& a, const Color& b) { return Blend(a, b, std::divides()); }
Color ColorExtension::Screen(const Color& a, const Color& b) { return Blend(a, b, ApplyScreen); }
Color ColorExtension::Overlay(const Color& a, const Color& b) { return Blend(a, b, ApplyOverlay); }
