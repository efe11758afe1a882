#include "engine/render/rig/DollyCart.h"
#include "engine/scene/Object.h"
#include <cmath>

REGISTER_COMPONENT(DollyCart);

void DollyCart::SetPosition(float newPosition) {
    position = newPosition;
    if (points.empty()) return;
    float length = float(points.size());
    position -= std::floor(position / length) * length;
    if (position >= length) position = 0;
    size_t index = size_t(position);
    auto point = [&](size_t step) { return points[(index + step + points.size() - 1) % points.size()]; };
    GetTransform().SetLocalPosition(
        Smooth(point(0), point(1), point(2), point(3), position - std::floor(position)));
}
