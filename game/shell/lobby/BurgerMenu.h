#pragma once
#include "engine/scene/Component.h"

class Image;

// The lobby's small menu, over a dimmed screen. Its object is active while it is open.
class BurgerMenu : public Component {
public:
    bool IsOpen() const;
    void Show();
    void Hide();

private:
    void MoveTo(float scale, float shade);

    Ref<Object> burgerMenuObj;
    Ref<Image> _burgerMenuImage; // dims

    SCENE_FIELDS(burgerMenuObj, _burgerMenuImage)
};
