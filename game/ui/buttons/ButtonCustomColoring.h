#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"

class ButtonColor;
class Image;

// Gives a button other colours for a while.
class ButtonCustomColoring : public Component {
public:
    void SetCustomButtonColors(const ButtonColor& colors);
    void SetCustomButtonColors(const Color& top, const Color& bottom);
    void ResetCustomButton();

private:
    void SetUp();

    Ref<Image> _button_Buttom, _button_Top;
    Color _color_Buttom, _color_Top;
    bool _instantiated = false;

    SCENE_FIELDS(_button_Buttom, _button_Top)
};
