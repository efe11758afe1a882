#include "game/ui/pages/ScrollRectSwipe.h"

REGISTER_COMPONENT(ScrollRectSwipe, ScrollView);
