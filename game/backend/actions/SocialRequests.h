#pragma once
#include "engine/core/Event.h"
#include "engine/core/Ptr.h"
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"
#include <string>

class Json;
struct BackendRequest;
struct PlayerInformation;

// Friends, and what players may see of each other.
class SocialRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    Event<> onFriendsLoaded; // or a new request has come

    // For whoever waits it is asked again until it succeeds.
    void GetPlayerFriendsList(Callback<> onComplete = {});

    // By the short id that players tell each other, or by the player's id. onComplete runs once the friends
    // have come anew; the error is in the player's language, and may be empty.
    void RequestFriendFromUUID(const std::string& uuid, Callback<> onComplete,
                               Callback<const std::string&> onError);
    void RequestFriendFromID(const std::string& friendID, Callback<> onComplete,
                             Callback<const std::string&> onError);
    // OnComplete runs before the friends come anew.
    void AcceptFriendRequest(const std::string& requestID, Callback<> OnComplete, OnFailed onError);
    void DeclineFriendRequest(const std::string& requestID, Callback<> OnComplete, OnFailed onError);
    void CancelFriendRequest(const std::string& requestID, Callback<> OnComplete, OnFailed onError);
    void UnfriendFriend(const std::string& requestID, const std::string& friendID, Callback<> OnComplete,
                        OnFailed onError);

    // None when there is an error.
    void GetPlayerInformation(const std::string& player_id,
                              Callback<const Ptr<PlayerInformation>&> OnComplete);

    // Answers that may also come with the player's record.
    void OnGetFriendsList(const Json& data, const Callback<>& onComplete = {});
    void OnGetPlayerStats(const Json& data);

private:
    void RequestFriend(BackendRequest request, const char* operation, Callback<> onComplete,
                       Callback<const std::string&> onError);
    void ChangeFriends(BackendRequest request, const char* operation, Callback<> OnComplete,
                       OnFailed onError);
};
