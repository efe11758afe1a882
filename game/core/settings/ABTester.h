#pragma once
#include <string>

// Some players try out what others don't have yet.
namespace ABTester {

// Whether the player takes part; the signed-in one unless another is named.
bool ShouldABTest(const std::string& testKey, std::string player_id = "");

}
