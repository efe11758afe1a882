#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"

class Button;
class CarTag;
class Image;

// Chooses the cars of one tag; its badge counts the new ones among them.
class CarListTagButton : public Component {
public:
    Ref<Button> button;

    void SetToTag(const CarTag& tag);
    void SetColor(const Color& color, bool active);
    void SetHasNew(int count);

private:
    Ref<Image> tagImage, backgroundImage;
    Ref<Object> notificationObj; // its first child has the count
    Color tagColor;

    SCENE_FIELDS(button, tagImage, backgroundImage, notificationObj)
};
