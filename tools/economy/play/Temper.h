#pragma once

// How much somebody puts into each of the day's sittings.
struct Temper {
    const char* name;
    int rounds;       // through all screens, with the cars' rest between them
    int carsWatched;  // in the street, before any is good enough for a shot
    int quickRaces;   // in a round
    int worstPercent; // that a run takes longer than the times of the cars
    bool watchesVideos;
};

// Human-like thumbs lose 6 % on average when they are practised, and 9 % when they go by the yellow bars.
inline constexpr Temper Ordinary{"ordinary", 1, 4, 1, 16, false}, Keen{"keen", 3, 10, 2, 12, true},
    Masterful{"masterful", 1, 4, 1, 0, false}, Lazy{"lazy", 1, 4, 1, 30, false};
