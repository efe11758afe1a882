#include "game/shop/buttons/CategoryButton.h"

REGISTER_COMPONENT(CategoryButton);
