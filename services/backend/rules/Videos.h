#pragma once
#include "services/backend/Call.h"

// Rewards for watched videos. The account's "ads" holds when the next one is allowed, or how many were given
// today.
namespace Videos {

Json View(Call& call);

}
