#include "engine/core/math/Random.h"
#include <glm/geometric.hpp>
#include <random>

static uint64_t NextState(uint64_t& state) {
    state += 0x9E3779B97F4A7C15;
    uint64_t z = state;
    z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
    z = (z ^ z >> 27) * 0x94D049BB133111EB;
    return z ^ z >> 31;
}

static uint64_t randomState = (uint64_t(std::random_device{}()) << 32) | std::random_device{}();
static uint64_t luckState = ~randomState;

void Random::Seed(uint64_t seed) {
    randomState = seed;
    luckState = ~seed;
}

SeededRandom Random::Luck() { return SeededRandom(int64_t(NextState(luckState))); }

float Random::Value() { return float(NextState(randomState) >> 40) * 0x1p-24f; }

float Random::Range(float from, float to) {
    return from + (to - from) * (float(NextState(randomState) >> 40) / float((1 << 24) - 1));
}

int Random::Range(int from, int to) {
    if (to <= from) return from;
    return from + int((NextState(randomState) >> 32) * uint64_t(int64_t(to) - from) >> 32);
}

Vec3 Random::InsideSphere() {
    for (;;) {
        Vec3 point(Range(-1.0f, 1.0f), Range(-1.0f, 1.0f), Range(-1.0f, 1.0f));
        if (glm::dot(point, point) <= 1) return point;
    }
}

Vec3 Random::Direction() {
    for (;;) {
        Vec3 point = InsideSphere();
        if (glm::dot(point, point) > 1e-6f) return Normalized(point);
    }
}

int SeededRandom::Next(int count) { return int((NextState(state) >> 32) * uint64_t(count) >> 32); }

uint32_t StableHash(std::string_view text) {
    uint32_t hash = 2166136261u;
    for (unsigned char byte : text) hash = (hash ^ byte) * 16777619u;
    return hash;
}
