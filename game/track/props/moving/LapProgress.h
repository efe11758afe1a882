#pragma once
#include <optional>

class Spline;

// How far the race has come along the racing line, for props that move with it.
struct LapProgress {
    const Spline& line;
    float percent;
    bool isReversed;

    // None while there is no race on a track.
    static std::optional<LapProgress> Now();
};
