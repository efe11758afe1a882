#pragma once
#include "game/core/localization/LocalizedTextItem.h"

// Makes the button around the label as wide as the text needs.
class LocalizedTextButton : public LocalizedTextItem {
public:
    void UpdateText() override;

private:
    Ref<Object> parentRecttransform;
    float spacing = 40;

    SCENE_FIELDS(parentRecttransform, spacing)
};
