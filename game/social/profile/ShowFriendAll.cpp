#include "game/social/profile/ShowFriendAll.h"
#include "game/ui/message/FeatureDisabled.h"

REGISTER_COMPONENT(ShowFriendAll);

void ShowFriendAll::SetShowFriend(bool set, bool) {
    if (set) FeatureDisabled::Show();
}
