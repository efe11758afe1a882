#pragma once
#include "services/backend/Call.h"

// Private messages. The account keeps which ones it got and what became of them; the texts come from the
// game's data, in the player's language of the moment.
namespace Inbox {

void Start(Call& call);

Json GetMessages(Call& call);
Json SetLatestSeen(Call& call);
Json CollectReward(Call& call);
Json SetChoice(Call& call);
Json SetAnnouncementsSeen(Call& call);

}
