#include "game/shop/buttons/AccessoryButton.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"

REGISTER_COMPONENT(AccessoryButton, BaseAccessoryButton);
