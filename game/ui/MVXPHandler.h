#pragma once

// XP gains that wait to be shown.
class MVXPHandler {
public:
    static float TotalMinusXP() { return 0; }
};
