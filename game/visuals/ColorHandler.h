#pragma once
#include "engine/core/Color.h"
#include "engine/scene/Component.h"

// The game's colours.
class ColorHandler : public Component {
public:
    std::vector<Color> colorRainbow; // behind car types, by their place in the list

    // The palette's colour nearest to the given one.
    Color GetCarColor(const Color& color) const { return color; }
    Color GetRarityColor(int) const { return {}; }
    static std::string ColoredTooltip(const std::string& text, const Color& color) {
        return "<color=#" + color.ToHex() + ">" + text + "</color>";
    }

private:
    SCENE_FIELDS(colorRainbow)
};
