#include "game/shop/buttons/AccessoryButton.h"

REGISTER_COMPONENT(AccessoryButton, BaseAccessoryButton);
