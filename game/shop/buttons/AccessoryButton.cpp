#include "game/shop/buttons/AccessoryButton.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(AccessoryButton, BaseAccessoryButton);
