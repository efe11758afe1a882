#pragma once
#include "services/backend/Call.h"

// Friends and requests. An account keeps them as {"player_id", "request_id", "time"} in "friends", "received"
// and "sent"; other players are accounts or made up.
namespace Friends {

// A new account has friends from the start.
void Start(Call& call);
// So many new accounts become the player's friends.
void MakeUp(Call& call, int count);
// What others see of a player; null for an unknown one.
Json Describe(const World& world, const std::string& playerId);
bool AreFriends(const World& world, const std::string& accountId, const std::string& otherId);
// Made-up players accept a request after a minute.
void AcceptDueRequests(Call& call);
bool HasDueRequests(const Content& content, const Json& player, int64_t now);

Json GetList(Call& call);
Json Request(Call& call);
Json Accept(Call& call);
Json Decline(Call& call);
Json Cancel(Call& call);
Json Unfriend(Call& call);
Json GetPlayer(Call& call);

}
