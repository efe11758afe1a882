#include "game/shop/buttons/CategoryButton.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"

REGISTER_COMPONENT(CategoryButton);
