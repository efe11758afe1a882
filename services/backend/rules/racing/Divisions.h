#pragma once
#include "services/backend/Content.h"

// The ladder that players climb by the points of their races.
namespace Divisions {

int64_t NumberOf(const Content& content, const Json& player);
// The same, but counted on past the last one: there too the rivals get better with the player's points.
int64_t NumberForRivals(const Content& content, const Json& player);
// "race_performance"
Json Performance(const Content& content, const Json& player);

}
