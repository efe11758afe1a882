#include "engine/render/View.h"
#include <cmath>

bool View::MaySee(const Bounds& bounds) const {
    // Outside when the whole box is beyond one of the six sides.
    Vec4 center = projection * Vec4(FromWorld(bounds.center), 1);
    Mat4 toPicture = projection * Mat4(turn);
    auto reach = [&](const Vec4& side) { // how far the box reaches towards a side
        Vec3 along;
        for (int axis = 0; axis < 3; ++axis) along[axis] = std::abs(glm::dot(side, toPicture[axis]));
        return glm::dot(along, bounds.extents);
    };
    for (int axis = 0; axis < 3; ++axis)
        for (float sign : {-1.0f, 1.0f}) {
            Vec4 side(0, 0, 0, 1);
            side[axis] = sign;
            if (glm::dot(side, center) + reach(side) < 0) return false;
        }
    return true;
}
