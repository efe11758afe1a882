#pragma once
#include "tools/racer/Thumb.h"

class Content;
class Json;

// The seconds that a type of car needs for a race of the backend at a level, with its points spread evenly;
// infinite when it does not finish.
float TimedRun(const Content& content, const Json& plan, const Json& type, int level, Thumb::Habit habit);
