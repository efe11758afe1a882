#pragma once
#include "engine/core/math/Math.h"
#include "engine/core/math/Random.h"
#include <vector>

// Dice of one picture: the same picture for the same seed, whichever thread makes it.
class Chance {
public:
    explicit Chance(int64_t seed) : random(seed) {}

    float Between(float from, float to) {
        return from + (to - from) * float(random.Next(1 << 24)) * 0x1p-24f;
    }
    Vec3 Between(const Vec3& from, const Vec3& to) {
        float r = Between(from.x, to.x), g = Between(from.y, to.y);
        return {r, g, Between(from.z, to.z)};
    }
    bool Happens(float share) { return Between(0, 1) < share; }
    int Below(int count) { return random.Next(count); }
    template <class T> const T& Of(const std::vector<T>& list) {
        return list.at(size_t(Below(int(list.size()))));
    }

private:
    SeededRandom random;
};
