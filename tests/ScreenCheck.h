#pragma once
#include <string>

class Object;

// Names all texts of a screen that do not fit their place, or lie beyond the edge of the screen; empty when
// all is well. Worth a look in every language, at phone and at tablet shape.
std::string FindCutTexts(const Object& screen);
