#pragma once
#include "services/backend/World.h"

// Opens races and closes them, and lets friends come back to beat a time.
namespace RaceSchedule {

// Closes what is over and opens what is missing.
void Update(World& world);
// When Update has something to do next.
int64_t NextChange(const World& world);

Json MakeRace(World& world, const Json& plan, int64_t start);
void Open(World& world, Json race);

}
