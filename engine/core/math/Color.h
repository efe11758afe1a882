#pragma once
#include "engine/core/math/Math.h"
#include <optional>
#include <string>
#include <string_view>

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    Color() = default;
    constexpr Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
    explicit Color(const Vec4& v) : r(v.x), g(v.y), b(v.z), a(v.w) {}
    operator Vec4() const { return {r, g, b, a}; }

    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    // "RRGGBB", or "RRGGBBAA" when asked for.
    std::string ToHex(bool withAlpha = false) const;
    // "#RRGGBB", "#RRGGBBAA", the same without "#", or one of the common names.
    static std::optional<Color> Parse(std::string_view text);

    friend bool operator==(const Color&, const Color&) = default;
};

inline Color Lerp(const Color& from, const Color& to, float share) {
    return Color(Lerp(Vec4(from), Vec4(to), share));
}
