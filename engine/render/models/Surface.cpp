#include "engine/render/models/Surface.h"
#include "engine/scene/assets/Swatch.h"
#include <array>

static constexpr std::array<std::string_view, Surface::ToneCount> Tones = {"paint", "paint.light",
                                                                           "paint.dark", "paint.accent"};

static constexpr std::array<std::string_view, 5> Finishes = {"paint:", "gloss:", "matt:", "metal:", "glow:"};

static Surface::Finish FinishOf(std::string_view swatch) {
    using enum Surface::Finish;
    if (swatch == "rubber" || swatch == "plastic" || swatch == "leather" || swatch == "cavity") return Matt;
    if (swatch == "chrome" || swatch == "steel" || swatch == "brass") return Metal;
    return swatch == "lamp" || swatch == "tail" || swatch == "amber" ? Glow : Gloss;
}

std::optional<Surface> Surface::Parse(std::string_view text) {
    for (size_t finish = 0; finish < Finishes.size(); ++finish) {
        if (!text.starts_with(Finishes[finish])) continue;
        std::optional<Surface> surface = Parse(text.substr(Finishes[finish].size()));
        if (surface) surface->finish = Finish(finish);
        return surface;
    }
    for (size_t tone = 0; tone < Tones.size(); ++tone)
        if (text == Tones[tone]) return Surface{Slot::Paint, int(tone), Color(), Finish::Paint};
    Slot slot = text.starts_with("glass") ? Slot::Glass : Slot::Trim;
    if (auto color = Color::Parse(text)) return Surface{slot, 0, *color};
    return Surface{slot, 0, Swatch::Get(std::string(text)), FinishOf(text)};
}

std::string Surface::ToText() const {
    if (slot == Slot::Paint) return std::string(Tones.at(size_t(tone)));
    return std::string(finish == Finish::Gloss ? "" : Finishes.at(size_t(finish))) + color.ToHex(true);
}
