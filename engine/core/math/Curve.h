#pragma once
#include "engine/core/math/Color.h"
#include <vector>

// A value over time, cubic between its keys; outside them the end values hold.
class Curve {
public:
    struct Key {
        float time = 0, value = 0, in = 0, out = 0; // slopes before and after the key

        friend bool operator==(const Key&, const Key&) = default;
    };

    Curve() = default;
    Curve(std::vector<Key> keys);
    static Curve Linear(float fromTime, float fromValue, float toTime, float toValue);
    static Curve Linear(const std::vector<Vec2>& points);

    float At(float time) const;
    // The value of the last key up to then, without a way to the next.
    float HeldAt(float time) const;
    void Add(const Key& key);
    void MakeLinear();
    const std::vector<Key>& Keys() const { return keys; }
    float EndTime() const { return keys.empty() ? 0 : keys.back().time; }

private:
    std::vector<Key> keys;
};

class Gradient {
public:
    struct ColorKey {
        float time = 0;
        Color color;
    };
    struct AlphaKey {
        float time = 0, alpha = 1;
    };

    Color At(float time) const;

    std::vector<ColorKey> colors;
    std::vector<AlphaKey> alphas;
};
