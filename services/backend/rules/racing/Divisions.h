#pragma once
#include "services/backend/Content.h"

// The ladder that players climb by the points of their races.
namespace Divisions {

int64_t NumberAt(const Content& content, double points);
int64_t NumberOf(const Content& content, const Json& player);
// "race_performance"
Json Performance(const Content& content, const Json& player);

}
