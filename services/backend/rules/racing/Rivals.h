#pragma once
#include "services/backend/World.h"

// The entrants that no account stands behind: faceless rivals, and the made-up players of the friends screen.
namespace Rivals {

Json Faceless(const std::string& id, double time);
// All who enter a race that is driven in this division. They are the same in each, at another pace.
Json Field(const World& world, const Json& race, int64_t division);
// A friend of the player's who lies behind tries again, and ends just ahead where car and division allow it.
// Answers who has done so; empty when nobody has.
std::string Overtake(const World& world, Json& race, int64_t division, const std::string& playerId);

// Their time as it is listed: a made-up player's run is the built-in recording, played slower or faster.
double ResultOf(const Json& entrant);

}
