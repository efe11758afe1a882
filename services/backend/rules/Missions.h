#pragma once
#include "services/backend/Call.h"

// The account's "missions" lie in the form in which the game reads them.
namespace Missions {

void Start(Call& call);
// Gives today's daily mission, once a day.
void StartDay(Call& call);
// The key of the template that it was made from.
std::string KeyOf(const Content& content, const Json& mission);
// Whether a scan of this car would count for the criterion.
bool Wants(const Content& content, const Json& criterion, const Json& car, const std::string& colorName);
void CountScan(Call& call, const Json& car, const std::string& colorName);
// Puts a successor in the place of a mission that is still to be done.
void Replace(Call& call, const std::string& id);

Json GetCurrent(Call& call);
Json CompleteOrSkip(Call& call);

}
