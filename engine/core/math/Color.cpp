#include "engine/core/math/Color.h"
#include <charconv>
#include <cmath>

std::string Color::ToHex(bool withAlpha) const {
    static const char digits[] = "0123456789ABCDEF";
    std::string text;
    for (float channel : {r, g, b, a}) {
        int value = int(std::lround(Clamp01(channel) * 255));
        text += digits[value >> 4];
        text += digits[value & 15];
    }
    return withAlpha ? text : text.substr(0, 6);
}

std::optional<Color> Color::Parse(std::string_view text) {
    static const std::pair<std::string_view, Color> names[] = {
        {"white", {1, 1, 1}},         {"black", {0, 0, 0}},
        {"red", {1, 0, 0}},           {"green", {0, 0.5f, 0}},
        {"blue", {0, 0, 1}},          {"yellow", {1, 0.92f, 0}},
        {"orange", {1, 0.5f, 0}},     {"purple", {0.63f, 0.13f, 0.94f}},
        {"grey", {0.5f, 0.5f, 0.5f}}, {"gray", {0.5f, 0.5f, 0.5f}},
        {"clear", {0, 0, 0, 0}},
    };
    for (auto& [name, color] : names)
        if (name == text) return color;
    if (text.starts_with('#')) text.remove_prefix(1);
    if (text.size() != 6 && text.size() != 8) return {};
    float channels[4] = {0, 0, 0, 1};
    for (size_t i = 0; i < text.size() / 2; ++i) {
        int value = 0;
        auto end = text.data() + i * 2 + 2;
        if (std::from_chars(text.data() + i * 2, end, value, 16).ptr != end) return {};
        channels[i] = float(value) / 255;
    }
    return Color(channels[0], channels[1], channels[2], channels[3]);
}
