#pragma once
#include "services/backend/Call.h"

// Scheduled races, shared by all accounts: the document "races" holds them in the form in which the game
// reads them, each with the runs that have started but not ended.
namespace Races {

// Closes what is over and opens what is missing.
void Update(World& world);
// When Update has something to do next.
int64_t NextChange(const World& world);

// Refuses an unknown race.
const Json& Find(const World& world, const std::string& id);
// Whether the player has no car for the race, which then may be bought.
bool CanBuyCar(const Call& call, const Json& race);

// In the form of a friend's "social"; null before the first.
const Json& LastRunOfMadeUp(const World& world, const std::string& playerId);
double Kilometres(const Content& content, const Json& trackKey, double laps);
// What the obstacles hit and the speed reached count for.
void CountRun(Call& call);

void SetGhost(World& world, const std::string& playerId, const std::string& raceId,
              const std::string& uploadId);
// Takes a player out of all races.
void Forget(World& world, const std::string& playerId);
// "race_performance" for so many division points.
Json Performance(const Content& content, double points);
// The division of the player who calls.
int64_t RankOf(const Call& call);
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
