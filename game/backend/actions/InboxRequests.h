#pragma once
#include "engine/core/Ptr.h"
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"
#include <string>

struct GenericReward;

// Private messages, and when the player last looked at the news.
class InboxRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    // The next ten after so many.
    void GetMessages(int skip, Callback<> onComplete = {});
    // The first ten, unless they have come within the last hour.
    void LoadWhenOld(float delay);
    // The newest one counts as seen.
    void SetLastSeenMessage();
    // onComplete may get none.
    void CollectMessagesReward(const std::string& messageId, Callback<const Ptr<GenericReward>&> onComplete,
                               Callback<> onError = {});
    void SetPrivateMessageChoice(const std::string& messageId, int choice);
    // Now, on the record and at the backend.
    void SetLastSeenAnnouncementTime();

private:
    double lastMessagesLoad = 0;
};
