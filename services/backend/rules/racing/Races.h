#pragma once
#include "services/backend/Call.h"

// What players do in scheduled races.
namespace Races {

// Refuses an unknown race.
const Json& Find(const World& world, const std::string& id);
// Whether the player has no car for the race, which then may be bought.
bool CanBuyCar(const Call& call, const Json& race);

double Kilometres(const Content& content, const Json& trackKey, double laps);
// Counts the run, the obstacles hit and the speed reached towards achievements.
void CountRun(Call& call);

void SetGhost(World& world, const std::string& playerId, const std::string& raceId,
              const std::string& uploadId);
// Takes a player out of all races.
void Forget(World& world, const std::string& playerId);
// A closed race that the player has won, for whoever tries out the reward.
void AddWonRace(Call& call);

Json GetList(Call& call);
Json Start(Call& call);
Json Participate(Call& call);
Json CollectReward(Call& call);
Json EndTestDrive(Call& call);
// "GetUploadedRequest"
Json FindGhost(Call& call);

}
