#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"

class Image;

// A line of reward buttons on a bar. The first of a group leads to the meter; later ones hang on the line
// above by a bridge, at the left and the right in turn.
class DriverProgressionButtonsParent : public Component {
public:
    Ref<Object> rewardsParent; // of the buttons

    void SetLineIndex(int lineIndex);
    // Once it has them all.
    void ArrangeButtons();
    void SetColor(const Color& color);
    void MoveOut();
    void PopIn();

private:
    void SetBarToFillPercent(float width);

    int _lineIndex = 0;

    Ref<Image> _barImage, bridge;

    SCENE_FIELDS(rewardsParent, _barImage, bridge)
};
