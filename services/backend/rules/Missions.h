#pragma once
#include "services/backend/Call.h"

// The account's "missions" lie in the form in which the game reads them.
namespace Missions {

void Start(Call& call);
// Gives today's daily mission, once a day.
void StartDay(Call& call);
void CountScan(Call& call, const Json& car, const std::string& colorName);
// Puts a successor in the place of a mission that is still to be done.
void Replace(Call& call, const std::string& id, int64_t openTime);

Json GetCurrent(Call& call);
Json CompleteOrSkip(Call& call);

}
