#pragma once
#include "engine/scene/Component.h"

// The object's rectangle clips its children.
class RectMask : public Component {
public:
    // Left, bottom, right, top: over so many units they fade out towards that edge.
    const Vec4& Fade() const { return fade; }
    void SetFade(const Vec4& widths);

private:
    Vec4 fade{0, 0, 0, 0};
};
