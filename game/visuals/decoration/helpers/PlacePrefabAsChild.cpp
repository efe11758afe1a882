#include "game/visuals/decoration/helpers/PlacePrefabAsChild.h"
#include "engine/scene/assets/Template.h"

REGISTER_COMPONENT(PlacePrefabAsChild);
