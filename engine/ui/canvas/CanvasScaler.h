#pragma once
#include "engine/scene/Component.h"

// Gives the canvas on its object the same number of units on every screen, along one side.
class CanvasScaler : public Component {
public:
    // By shape: the height on screens that are less than 1.7 times as high as wide.
    enum class Match { ByShape, Width, Height };

    // Pixels a unit.
    float ScaleFor(Vec2 pixels) const;

private:
    Vec2 reference{750, 1334};
    Match match = Match::ByShape;

    SCENE_FIELDS(reference, match)
};
ENUM_NAMES(CanvasScaler::Match, ByShape, Width, Height)
