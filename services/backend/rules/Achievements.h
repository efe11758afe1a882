#pragma once
#include "services/backend/Call.h"

// The account's "achievements" lie in the form in which the game reads them.
namespace Achievements {

// Moves all achievements of a category on: by an amount, or up to a value.
void Count(Call& call, std::string_view category, double amount = 1);
void Reach(Call& call, std::string_view category, double value);
// Has the game load what moved. Only for events that the game neither follows with a load of the player
// nor with a show of gains, which a load would spoil.
void Tell(Call& call);
// How many goals of each group have been collected.
Json CollectedByGroup(const Content& content, const Json& player);

Json GetPlayer(Call& call);
Json SetValue(Call& call);
Json CollectGoal(Call& call);

}
