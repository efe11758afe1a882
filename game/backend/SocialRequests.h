#pragma once
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"

class Json;

// Friends, and what other players may see of each other.
class SocialRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    void GetPlayerFriendsList(Callback<> onComplete = {});
    // Loads the friends anew for their screen, if it is open.
    void RefreshSocialScreen();

    // Answers that may also come with the player's record.
    void OnGetFriendsList(const Json& data, const Callback<>& onComplete = {});
    void OnGetPlayerStats(const Json& data);
};
