#include "game/social/ShowFriendAll.h"

REGISTER_COMPONENT(ShowFriendAll);
