#include "game/data/player/FriendLists.h"
#include "game/core/MVManagers.h"
#include "game/data/player/GSPlayer.h"
#include <algorithm>

void FriendLists::AddToNewSocial(const std::string& requestId) {
    if (std::ranges::find(newSocial, requestId) == newSocial.end()) newSocial.push_back(requestId);
}

Ptr<FriendPlayer> FriendLists::GetFriendFromFacebookID(const std::string& facebookId) {
    for (auto& player : friendList)
        if (player->facebook == facebookId) return player;
    return nullptr;
}

Ptr<FriendPlayer> FriendLists::GetFriend(const std::string& friendID) {
    for (auto& player : friendList)
        if (player->player_id == friendID) return player;
    return nullptr;
}

static Ptr<FriendLists::MVFriendRequest>
RequestAbout(const std::vector<Ptr<FriendLists::MVFriendRequest>>& requests, const std::string& playerId) {
    for (auto& request : requests)
        if (request->requestedFriend->player_id == playerId) return request;
    return nullptr;
}

FriendLists::FriendStatus FriendLists::IsFriend(const std::string& player_id) {
    using enum FriendStatus;
    if (auto own = MVManagers::MyPlayer(); own && own->player_id == player_id) return NOT_SET;
    return GetFriend(player_id)                        ? FRIEND
           : RequestAbout(sendRequests, player_id)     ? REQUEST_SENT
           : RequestAbout(receivedRequests, player_id) ? REGUEST_RECEIVED
                                                       : NOT_FRIEND;
}

std::string FriendLists::GetRequestId(const std::string& friendID) {
    for (auto* requests : {&sendRequests, &receivedRequests})
        if (auto request = RequestAbout(*requests, friendID)) return request->request_id;
    return "";
}

void FriendLists::RemoveRequest(const std::string& requestID) {
    for (auto* requests : {&sendRequests, &receivedRequests})
        std::erase_if(*requests, [&](auto& request) { return request->request_id == requestID; });
}

void FriendLists::Forget() {
    friendList.clear();
    sendRequests.clear();
    receivedRequests.clear();
    newSocial.clear();
    setFromGameSparks = false;
}
