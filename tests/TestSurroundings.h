#pragma once
#include "engine/files/Folders.h"
#include <string>

// A logged error fails the test in which it happens, unless it has these words. One such error has to come.
void ExpectError(const std::string& words);
