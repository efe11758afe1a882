#pragma once
#include "services/backend/Call.h"

// The account itself: its start, what the game loads of it, and what the player changes about it.
namespace Account {

// Makes an account and answers its player id.
std::string Create(World& world, const std::string& displayName);
// Fills in what an account of an older game lacks. Rules count on every entry of an account being there.
void Complete(Json& player);
// Counters and offers that hold for a day.
void StartDay(Call& call);
Json Statistics(const std::string& playerId, const Json& player);

// Requests of their own.
Json GetDetails(Call& call, const Json& wanted);
Json ChangeUserDetails(Call& call);
Json RegisterPush(Call& call);
Json DisconnectLogin(Call& call);

Json GetPolicies(Call& call);
Json AcceptPolicies(Call& call);
Json EditDetails(Call& call);
Json SetLanguage(Call& call);
Json SaveNotificationMask(Call& call);
Json AddGameVersion(Call& call);
Json Delete(Call& call);

}
