#pragma once
#include "services/backend/Call.h"

// Driver levels. The account holds "xp", what waits to be claimed, and what was won.
namespace Progression {

void AddXp(Call& call, int64_t amount);
int64_t LevelOf(const Content& content, int64_t xp);
// The one that the game goes by: a level whose rewards wait is not reached yet.
int64_t ShownLevel(const Content& content, const Json& player);
// "driver_progression" of the account details.
Json Record(const Content& content, const Json& player);

Json CollectStep(Call& call);
Json CollectLevel(Call& call);
Json CollectAll(Call& call);
Json Reset(Call& call);

}
