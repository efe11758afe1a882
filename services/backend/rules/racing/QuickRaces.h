#pragma once
#include "services/backend/Call.h"

// Races at any time against one made-up opponent, whose time lies in the account until the next one is found.
namespace QuickRaces {

Json Get(Call& call);
Json Start(Call& call);
Json Participate(Call& call);

}
