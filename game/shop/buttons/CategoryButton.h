#pragma once
#include "engine/scene/Component.h"

class Image;
class Text;

// A kind of items in the workshop.
class CategoryButton : public Component {
public:
    Ref<Text> itemNameText;
    Ref<Image> itemImage;

private:
    SCENE_FIELDS(itemNameText, itemImage)
};
