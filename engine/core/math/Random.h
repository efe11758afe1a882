#pragma once
#include "engine/core/math/Math.h"
#include <cstdint>
#include <string_view>
#include <vector>

class SeededRandom;

// Chance that differs on every run.
namespace Random {
float Value();                     // 0 up to, not including, 1
float Range(float from, float to); // both ends included
int Range(int from, int to);       // the upper end excluded
Vec3 InsideSphere();
Vec3 Direction();
template <class T> const T& Of(const std::vector<T>& list) {
    return list.at(size_t(Range(0, int(list.size()))));
}
// For what decides something, as an account's luck. It is drawn apart from the rest, which is for looks: one
// puff of smoke more shall change nobody's luck.
SeededRandom Luck();
// For tests and tools that need the same chances each time.
void Seed(uint64_t seed);
}

// The same numbers for one seed on every machine.
class SeededRandom {
public:
    explicit SeededRandom(int64_t seed) : state(uint64_t(seed)) {}
    // 0 up to, not including, count.
    int Next(int count);

private:
    uint64_t state;
};

// FNV-1a over the text's bytes.
uint32_t StableHash(std::string_view text);
