#pragma once
#include "game/data/player/PlayerRecords.h"
#include <vector>

// What the backend has told of the player's friends.
class FriendLists {
public:
    // What another player is to the signed-in one; NOT_SET for that one.
    enum class FriendStatus { NOT_SET, NOT_FRIEND, FRIEND, REQUEST_SENT, REGUEST_RECEIVED };

    struct MVFriendRequest {
        Ptr<FriendPlayer> requestedFriend;
        std::string request_id;

        FIELDS(requestedFriend, request_id)
    };

    static inline std::vector<Ptr<FriendPlayer>> friendList;
    static inline std::vector<Ptr<MVFriendRequest>> sendRequests, receivedRequests;
    static inline std::vector<std::string> newSocial; // ids of requests that are shown as new
    static inline bool setFromGameSparks = false;

    // How much waits to be looked at.
    static int GetHighlight() { return int(newSocial.size() + receivedRequests.size()); }
    static void AddToNewSocial(const std::string& requestId);
    // None when it is nobody's of them.
    static Ptr<FriendPlayer> GetFriend(const std::string& friendID);
    static Ptr<FriendPlayer> GetFriendFromFacebookID(const std::string& facebookId);
    static FriendStatus IsFriend(const std::string& player_id);
    // Of the request to or from that player; empty without one.
    static std::string GetRequestId(const std::string& friendID);
    static void RemoveRequest(const std::string& requestID);
    static void Forget();
};
ENUM_NAMES(FriendLists::FriendStatus, NOT_SET, NOT_FRIEND, FRIEND, REQUEST_SENT, REGUEST_RECEIVED)
