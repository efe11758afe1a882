#include "engine/render/models/Surface.h"
#include "engine/scene/assets/Swatch.h"
#include <array>

static constexpr std::array<std::string_view, Surface::ToneCount> Tones = {"paint", "paint.light",
                                                                           "paint.dark", "paint.accent"};

std::optional<Surface> Surface::Parse(std::string_view text) {
    for (size_t tone = 0; tone < Tones.size(); ++tone)
        if (text == Tones[tone]) return Surface{Slot::Paint, int(tone), Color()};
    Slot slot = text.starts_with("glass") ? Slot::Glass : Slot::Trim;
    if (auto color = Color::Parse(text)) return Surface{slot, 0, *color};
    return Surface{slot, 0, Swatch::Get(std::string(text))};
}

std::string Surface::ToText() const {
    return slot == Slot::Paint ? std::string(Tones.at(size_t(tone))) : color.ToHex(true);
}
