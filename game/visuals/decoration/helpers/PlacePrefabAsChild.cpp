#include "game/visuals/decoration/helpers/PlacePrefabAsChild.h"
#include "engine/scene/Template.h"

REGISTER_COMPONENT(PlacePrefabAsChild);
