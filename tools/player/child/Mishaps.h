#pragma once
#include "tools/player/child/Dice.h"
#include <string>

// What goes wrong outside the game, now and then.
namespace Mishaps {

// A line for the services' switches.
std::string Choose(Dice& dice);
// All services are well again.
void End();

}
