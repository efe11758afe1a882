#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"

class Image;

// A line of reward buttons on a bar. The first of a group leads to the meter; later ones hang on the line
// above by a bridge, at the left and the right in turn.
class DriverProgressionButtonsParent : public Component {
public:
    Ref<Object> rewardsParent; // of the buttons

    // Once it has all its buttons.
    void Arrange(int lineIndex);
    void SetColor(const Color& color);
    void MoveOut();
    void PopIn();

private:
    int _lineIndex = 0;

    Ref<Image> _barImage, bridge;

    SCENE_FIELDS(rewardsParent, _barImage, bridge)
};
