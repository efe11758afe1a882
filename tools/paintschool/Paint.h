#pragma once
#include "engine/core/math/Math.h"
#include <string>
#include <vector>

class Chance;
class Json;

// A coat of paint, in linear light.
struct Paint {
    Vec3 color{0, 0, 0};
    float flakes = 0; // how much of it glimmers like metal
    float gloss = 1;
};

// All the paints that go by one name.
class PaintName {
public:
    PaintName(const std::string& name, const Json& recipe);
    Paint Mix(Chance& chance) const;

    std::string name, texture; // in photos, and in the game
    float share;               // how often it is met, against the commonest ones

private:
    struct Sample {
        Vec3 color;
        bool isMetal;
    };
    std::vector<Sample> samples;
};
