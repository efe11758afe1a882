#pragma once
#include "services/backend/Content.h"

// How fast a race is driven, in seconds, by somebody who knows the car: from runs with a thumb that
// tools/ghosts has measured.
namespace Pace {

// What a race takes over from its plan: track, laps, direction, variant and kind.
Json CourseOf(const Json& plan);
// Also the name of the recording that the game has built in for it.
std::string CourseName(const Json& race);

double RecordedTime(const Content& content, const Json& race);
double OfCar(const Content& content, const Json& race, const Json& car);
// The best rival's: a little slower than any first car in the lowest division. In the highest it takes the
// race's "topPace" of the slowest first car's time, more or less, and past it a little less, but never what
// no car could beat; tools/weeks shows whether players win as much there as elsewhere.
double OfWinner(const Content& content, const Json& race, int64_t division);
// 0 for the lowest division, 1 for the highest, and more past it.
double ShareOfLadder(const Content& content, int64_t division);

}
