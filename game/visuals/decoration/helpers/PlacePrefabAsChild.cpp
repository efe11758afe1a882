#include "game/visuals/decoration/helpers/PlacePrefabAsChild.h"

REGISTER_COMPONENT(PlacePrefabAsChild);
