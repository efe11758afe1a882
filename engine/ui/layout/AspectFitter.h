#pragma once
#include "engine/scene/Component.h"

// Keeps the object's width and height in a ratio.
class AspectFitter : public Component {
public:
    enum class Mode { HeightFollowsWidth, WidthFollowsHeight, FitInParent, CoverParent };

    float Ratio() const { return ratio; }
    void SetRatio(float widthByHeight);

    // For Layout, which knows when the parent's size is final.
    void Fit(int axis);

private:
    Mode mode = Mode::FitInParent;
    float ratio = 1;

    SCENE_FIELDS(mode, ratio)
};
ENUM_NAMES(AspectFitter::Mode, HeightFollowsWidth, WidthFollowsHeight, FitInParent, CoverParent)
