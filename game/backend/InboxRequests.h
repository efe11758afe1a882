#pragma once
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"

// Private messages, and when the player last looked at the news.
class InboxRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    // The next ten after so many.
    void GetMessages(int skip, Callback<> onComplete = {});
    // The first ten, unless they have come within the last hour.
    void LoadWhenOld(float delay);
    // Now, on the record and at the backend.
    void SetLastSeenAnnouncementTime();

private:
    double lastMessagesLoad = 0;
};
