#pragma once
#include "engine/core/math/Random.h"
#include <initializer_list>

// Chance of its own, so that the same seed does the same things whatever the game draws.
class Dice {
public:
    explicit Dice(int seed) : random(seed) {}

    int Below(int count) { return random.Next(count); }
    bool OneIn(int count) { return Below(count) == 0; }
    float Share() { return float(Below(10000)) / 10000; }
    Vec2 PlaceIn(const Rect& area) { return area.min + area.size * Vec2{Share(), Share()}; }
    template <class T> T Of(std::initializer_list<T> all) { return all.begin()[Below(int(all.size()))]; }

private:
    SeededRandom random;
};
