/*
 * Keeps the shared inbox in MVManagers filled page by page, and tells the backend what the player
 * has seen, chosen and collected. GetMessages passes its answer to ReadMessages, which also notes
 * when it came. LoadWhenOld goes by that time and the static gotMessagesFromGameSparks flag to
 * decide whether to ask again.
 */
#include "game/backend/actions/InboxRequests.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVAnnouncementsAndMessages.h"
#include <strings.h>

static constexpr size_t PageSize = 10;
static constexpr double SecondsUntilOld = 3600;

void InboxRequests::GetMessages(int skip, Callback<> onComplete, OnFailed onError) {
    backend.Send({.request = BackendEvents::get_private_messages(skip),
                  .operation = "GetMessages",
                  .onSuccess =
                      [=, this](auto& answer) {
                          // The inbox is filled before onComplete and the event run, so both find
                          // the new messages in it.
                          ReadMessages(answer.ScriptData()["data"], skip == 0);
                          onComplete();
                          onMessagesLoaded.Raise(skip == 0);
                      },
                  .onError = onError,
                  .kind = onError ? BackendCall::Question : BackendCall::Plain});
}

void InboxRequests::ReadMessages(const Json& data, bool isFirstPage) {
    auto& inbox = *MVManagers::instance->mvAnnouncementsAndMessages;
    const Json::List& messages = data.Items();
    // Set for an empty list too, so that a player without messages doesn't cause a new request at
    // each LoadWhenOld.
    MVAnnouncementsAndMessages::gotMessagesFromGameSparks = true;
    // Later pages are added behind what is there, so skip has to go on where the list ends.
    if (isFirstPage) inbox.currentMessages.clear();
    // A message that can't be read is left out, so a page may add fewer than ten.
    for (size_t i = 0; i < std::min(messages.size(), PageSize); ++i)
        if (auto message = Records::FromJson<Message>(messages[i])) inbox.currentMessages.push_back(message);
    // One message beyond the page shows that there are others: of 11 received, 10 are looked at
    // and this becomes true; with 10 it is false.
    inbox.areThereMoreMessages = messages.size() > PageSize;
    lastMessagesLoad = Clock::RealSeconds();
}

void InboxRequests::LoadWhenOld(float delay) {
    // Loaded at second 500, the messages count as old after second 4100. A failed request changes
    // neither value, so the next call tries again.
    if (!MVAnnouncementsAndMessages::gotMessagesFromGameSparks ||
        Clock::RealSeconds() > lastMessagesLoad + SecondsUntilOld)
        backend.WaitForThrottled([this] { GetMessages(0); }, delay);
}

void InboxRequests::SetLastSeenAnnouncementTime() {
    // Set at once from our own reckoning of the time; the answer's time replaces it below.
    if (backend.myPlayer)
        backend.myPlayer->latest_seen_announcement_time = backend.GetCurrentTime().ToEpoch();
    backend.Send({.request = BackendEvents::player_set_lastest_seen_announcement_time(),
                  .operation = "SetLastSeenAnnouncementTime",
                  .onSuccess = [this](auto& answer) {
                      const Json& data = answer.ScriptData();
                      auto time = data["latestTime"].Int64();
                      std::string playerId = data["playerId"].Text().value_or("");
                      // Another player may be signed in by the time the answer comes, so its time
                      // is taken only when the IDs match, upper or lower case aside.
                      if (data["Success"].Bool() == true && time && backend.myPlayer &&
                          strcasecmp(playerId.c_str(), backend.myPlayer->player_id.c_str()) == 0)
                          backend.myPlayer->latest_seen_announcement_time = time;
                  }});
}

void InboxRequests::SetLastSeenMessage() {
    auto& messages = MVManagers::instance->mvAnnouncementsAndMessages->currentMessages;
    // The front of the list is taken as the newest, which relies on the pages keeping the
    // backend's order. An empty list has no front to read.
    if (!messages.empty())
        backend.Send({.request = BackendEvents::set_latest_seen_private_message(messages.front()->gsID()),
                      .operation = "SetLastSeenMessage",
                      .sets = "seen message"});
}

void InboxRequests::CollectMessagesReward(const std::string& messageId,
                                          Callback<const Ptr<GenericReward>&> onComplete, OnFailed onError) {
    backend.Send({.request = BackendEvents::collect_private_message_reward(messageId),
                  .operation = "CollectMessagesReward",
                  .onSuccess =
                      [=](auto& answer) {
                          onComplete(Records::FromJson<GenericReward>(answer.ScriptData()["reward"]));
                      },
                  .onError = onError,
                  .kind = BackendCall::Wish});
}

void InboxRequests::SetPrivateMessageChoice(const std::string& messageId, int choice, OnFailed onError) {
    // The text in sets includes the message ID, so that choices on two messages are told apart.
    backend.Send({.request = BackendEvents::set_private_message_choice(messageId, choice),
                  .operation = "SetPrivateMessageChoice",
                  .onError = onError,
                  .kind = BackendCall::Wish,
                  .sets = "choice " + messageId});
}
