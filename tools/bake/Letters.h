#pragma once
#include <string>

// Draws the letters of all cuts as distance fields, each cut in a colour channel of its own.
void BakeLetters(const std::string& folder);
