#pragma once
#include "engine/core/math/Math.h"
#include "engine/render/gpu/Fingerprint.h"
#include <vector>

// A picture in small squares, each known by one number for all that is drawn there.
class Raster {
public:
    Raster() = default;
    explicit Raster(Vec2 size);
    // In the order of drawing.
    void Add(const Rect& area, uint64_t look);
    // Where this picture differs from another one. The areas do not overlap.
    std::vector<Rect> Differences(const Raster& other) const;

private:
    static constexpr int Side = 32;

    glm::ivec2 count{0, 0};
    std::vector<Fingerprint> squares;
};
