#pragma once

// What a collected result does to the player's division.
struct DivisionChange {
    int currentRank = 0, newRank = 0;
    float startPoints = 0, add = 0;
};
