#include "engine/core/math/Curve.h"
#include <algorithm>

Curve::Curve(std::vector<Key> list) : keys(std::move(list)) {
    std::ranges::stable_sort(keys, {}, &Key::time);
}

Curve Curve::Linear(float fromTime, float fromValue, float toTime, float toValue) {
    return Linear({{fromTime, fromValue}, {toTime, toValue}});
}

Curve Curve::Linear(const std::vector<Vec2>& points) {
    Curve curve;
    for (Vec2 point : points) curve.keys.push_back({point.x, point.y});
    curve.MakeLinear();
    return curve;
}

void Curve::Add(const Key& key) {
    keys.insert(std::ranges::upper_bound(keys, key.time, {}, &Key::time), key);
}

void Curve::MakeLinear() {
    for (size_t i = 1; i < keys.size(); ++i) {
        Key &a = keys[i - 1], &b = keys[i];
        a.out = b.in = b.time > a.time ? (b.value - a.value) / (b.time - a.time) : 0;
    }
}

float Curve::At(float time) const {
    if (keys.empty()) return 0;
    auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (next == keys.begin()) return next->value;
    if (next == keys.end()) return keys.back().value;
    const Key &a = next[-1], &b = *next;
    float length = b.time - a.time;
    float t = (time - a.time) / length;
    float t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.out +
           (3 * t2 - 2 * t3) * b.value + (t3 - t2) * length * b.in;
}

float Curve::HeldAt(float time) const {
    if (keys.empty()) return 0;
    auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    return next == keys.begin() ? next->value : next[-1].value;
}

template <class Key, class Value>
static Value Blend(const std::vector<Key>& keys, Value Key::* value, float time) {
    auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (next == keys.begin()) return (*next).*value;
    if (next == keys.end()) return keys.back().*value;
    return Lerp(next[-1].*value, (*next).*value, InverseLerp(next[-1].time, next->time, time));
}

Color Gradient::At(float time) const {
    Color color = colors.empty() ? Color() : Blend(colors, &ColorKey::color, time);
    if (!alphas.empty()) color.a = Blend(alphas, &AlphaKey::alpha, time);
    return color;
}
