#pragma once
#include "game/shop/buttons/BaseAccessoryButton.h"

// An item in the workshop.
class AccessoryButton : public BaseAccessoryButton {
public:
    Ref<Text> amountText;
    Ref<Object> equippedObj, removeObj; // the car wears it; a press would take it off

private:
    SCENE_FIELDS(amountText, equippedObj, removeObj)
};
