#pragma once
#include "engine/scene/Component.h"
#include <optional>

class Image;
class RaceGroup;
class Text;

// The badge of a division: its number and name, in its colours.
class DivisionObj : public Component {
public:
    // None: the signed-in player's. Answers the division's colours.
    const RaceGroup& SetToRank(std::optional<int> rank = {});

private:
    bool inverteColors = false; // white letters on colour
    Ref<Image> _divisionImage, _divisionImageWhite;
    Ref<Text> _divisionNumberText, _divisionNameText;

    SCENE_FIELDS(inverteColors, _divisionImage, _divisionImageWhite, _divisionNumberText, _divisionNameText)
};
