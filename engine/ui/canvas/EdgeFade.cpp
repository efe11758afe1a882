#include "engine/ui/canvas/EdgeFade.h"

static void CutQuads(std::vector<Vertex>& corners, int axis, float line) {
    // The two sides that run along the axis, each from its lower corner to its higher one.
    static constexpr size_t sides[2][2][2] = {{{0, 3}, {1, 2}}, {{0, 1}, {3, 2}}};
    for (size_t quad = 0, end = corners.size(); quad < end; quad += 4) {
        auto crosses = [&](const size_t(&side)[2]) {
            return corners[quad + side[0]].position[axis] < line &&
                   line < corners[quad + side[1]].position[axis];
        };
        if (!crosses(sides[axis][0]) || !crosses(sides[axis][1])) continue;
        size_t rest = corners.size();
        for (size_t i = 0; i < 4; ++i) corners.push_back(corners[quad + i]);
        for (auto [low, high] : sides[axis]) {
            Vertex &from = corners[rest + low], &to = corners[quad + high];
            float share = (line - from.position[axis]) / (to.position[axis] - from.position[axis]);
            from.position = Lerp(from.position, to.position, share);
            from.uv = Lerp(from.uv, to.uv, share);
            to = from;
        }
    }
}

void EdgeFade::Apply(std::vector<Vertex>& corners) const {
    for (int axis = 0; axis < 2; ++axis)
        for (auto [gone, whole] :
             {std::pair(outer.min[axis], inner.min[axis]), std::pair(outer.Max()[axis], inner.Max()[axis])}) {
            if (std::abs(whole - gone) < 0.5f) continue;
            CutQuads(corners, axis, gone);
            CutQuads(corners, axis, whole);
            for (Vertex& corner : corners)
                corner.color.a =
                    uint8_t(float(corner.color.a) * Clamp01((corner.position[axis] - gone) / (whole - gone)));
        }
}
