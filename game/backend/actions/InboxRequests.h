#pragma once
#include "engine/core/Event.h"
#include "engine/core/Ptr.h"
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"
#include <string>

class Json;
struct GenericReward;

// Private messages, and when the player last looked at the news.
class InboxRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    Event<bool> onMessagesLoaded; // whether all are new, or some were added

    // The next ten after so many. Who passes an onError waits for them.
    void GetMessages(int skip, Callback<> onComplete = {}, OnFailed onError = {});
    // The first ten, unless they have come within the last hour.
    void LoadWhenOld(float delay);
    // The newest one counts as seen.
    void SetLastSeenMessage();
    // onComplete may get none.
    void CollectMessagesReward(const std::string& messageId, Callback<const Ptr<GenericReward>&> onComplete,
                               OnFailed onError);
    void SetPrivateMessageChoice(const std::string& messageId, int choice, OnFailed onError);
    // Now, on the record and at the backend.
    void SetLastSeenAnnouncementTime();

private:
    void ReadMessages(const Json& data, bool isFirstPage);

    double lastMessagesLoad = 0;
};
