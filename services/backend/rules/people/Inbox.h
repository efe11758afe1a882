#pragma once
#include "services/backend/Call.h"

// Private messages. The account keeps which ones it got and what became of them; the texts come from the
// game's data, in the player's language of the moment.
namespace Inbox {

void Start(Call& call);
// Messages with "fromDriverLevel" come once, when the player has reached it.
bool HasDueMessages(const Content& content, const Json& player);
void DeliverDueMessages(Call& call);
// By its key, also once more; the game is told.
void Deliver(Call& call, const std::string& key);

Json GetMessages(Call& call);
Json SetLatestSeen(Call& call);
Json CollectReward(Call& call);
Json SetChoice(Call& call);
Json SetAnnouncementsSeen(Call& call);

}
