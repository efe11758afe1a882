#pragma once
#include "services/backend/Call.h"

// Rewards for watched videos. The account's "ads" holds when or how often they were given.
namespace Videos {

Json View(Call& call);

}
