#pragma once
#include <string>

class Object;

// Names all texts of a screen that do not fit their place, or lie beyond the edge of the screen; empty when
// all is well. Worth a look in every language, at phone and at tablet shape.
// In the running game, parts wait beside the screen for their turn: `someWaitOutside` passes over those.
std::string FindCutTexts(const Object& screen, bool someWaitOutside = false);
