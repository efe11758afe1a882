#pragma once
#include "engine/core/math/Color.h"

// What a piece of a model is made of. Files write "paint", "paint.light", "paint.dark" or "paint.accent" for
// the tones of the car's own colour, "glass" or "glass.light", or any other colour. A finish may stand
// before a colour, as in "glow:#41E0D0"; chrome, rubber, lamps and the like have theirs without that.
struct Surface {
    // The material slots of a model's renderer.
    enum class Slot { Paint, Trim, Glass };
    static constexpr int ToneCount = 4;

    // How it answers light. The shaders know these numbers.
    enum class Finish { Paint, Gloss, Matt, Metal, Glow };

    Slot slot = Slot::Trim;
    int tone = 0; // column of the paint's texture
    Color color;
    Finish finish = Finish::Gloss;

    static std::optional<Surface> Parse(std::string_view text);
    std::string ToText() const;

    friend bool operator==(const Surface&, const Surface&) = default;
};
