#pragma once
#include "engine/files/Json.h"

// What the backend holds of the signed-in player: each value by its place in the account, but for those that
// come and go with time alone.
namespace Holdings {

Json Read();
// A line for each place where they differ.
std::string Differences(const Json& wanted, const Json& held);
// Whether all that is different between the first two is as in the second.
bool HasChanged(const Json& before, const Json& after, const Json& held);

}
