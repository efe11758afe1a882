#pragma once
#include "services/backend/World.h"

// Scheduled races, shared by all accounts. The document "races" has an entry for each: the race in the form
// in which the game reads it, who has started in it and not ended, and who will be challenged there.
namespace RaceBook {

const Json& Entries(const World& world);
Json& EditEntries(World& world);
// None for an unknown race.
Json* FindEntry(World& world, const std::string& raceId);

bool IsOver(const Json& race);
// Orders the entrants, and gives each the prize of the place.
void Rank(Json& race);
// The rivals of that division enter.
void SetField(const World& world, Json& race, int64_t division);
// An account or a made-up player, not a faceless rival.
bool IsRealEntrant(const Json& entrant);
void DropGhost(World& world, const Json& entrant);

// What friends are told of an entrant's last race.
Json AsActivity(const Json& race, const std::string& playerId, int64_t now);
// That of a made-up player, who has no account to keep it in; null before the first.
const Json& LastRunOfMadeUp(const World& world, const std::string& playerId);
void NoteMadeUpRun(World& world, const Json& race, const std::string& playerId);

}
