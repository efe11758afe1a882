#include "game/social/MVSocial.h"
#include <algorithm>

void MVSocial::AddToNewSocial(const std::string& requestId) {
    if (std::ranges::find(newSocial, requestId) == newSocial.end()) newSocial.push_back(requestId);
}

Ptr<FriendPlayer> MVSocial::GetFriendFromFacebookID(const std::string& facebookId) {
    for (auto& player : friendList)
        if (player->facebook == facebookId) return player;
    return nullptr;
}
