#pragma once
#include <string>

namespace Counters {

// Where the game counts the player's belongings otherwise than the backend does; empty when they agree.
std::string Differences();

}
