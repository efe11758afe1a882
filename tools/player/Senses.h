#pragma once
#include <string>

// What steps can learn of the game beyond its controls.
namespace Senses {

// Writes all that is heard from now on into a WAV file, and prints when which sound starts.
void RecordSound(const std::string& file);
// The texts that a player sees cut off, a line each.
std::string CutTexts();
// In the lobby, with nothing over it.
bool IsAtHome();

}
