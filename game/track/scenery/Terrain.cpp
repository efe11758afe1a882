#include "game/track/scenery/Terrain.h"
#include "game/track/Course.h"
#include "game/track/MeshGrid.h"
#include <algorithm>
#include <array>
#include <glm/geometric.hpp>

REGISTER_COMPONENT(Terrain);

static constexpr float LeaningVerge = 14;

static float Smoothed(float share) { return share * share * (3 - 2 * share); }

// 0 to 1, the same for one whole place each time.
static float ChanceAt(int x, int z, int seed) {
    uint32_t hash = uint32_t(x) * 374761393u + uint32_t(z) * 668265263u + uint32_t(seed) * 2246822519u;
    hash = (hash ^ (hash >> 13)) * 1274126177u;
    return float((hash ^ (hash >> 16)) & 0xFFFF) / 65535;
}

static float Noise(Vec2 place, int seed) {
    Vec2 whole = glm::floor(place), part = place - whole;
    int x = int(whole.x), z = int(whole.y);
    float across = Smoothed(part.x);
    float near = Lerp(ChanceAt(x, z, seed), ChanceAt(x + 1, z, seed), across);
    float far = Lerp(ChanceAt(x, z + 1, seed), ChanceAt(x + 1, z + 1, seed), across);
    return Lerp(near, far, Smoothed(part.y));
}

void Terrain::OnCreated() {
    course = object->GetInParents<Course>();
    MakeHeights();
    MakeFaces();
}

float Terrain::NaturalHeight(Vec2 place, float fromRoad) const {
    float height = Noise(place / hillSize, seed) + 0.35f * Noise(place / hillSize * 2.7f, seed + 1);
    return height * hills + rise * Smoothed(Clamp01(fromRoad / margin));
}

void Terrain::MakeHeights() {
    std::vector<Course::Slice> places;
    Vec2 low(std::numeric_limits<float>::max()), high = -low;
    int count = int(course->Road().Length() / 4);
    for (int i = 0; i < count; ++i) {
        Course::Slice slice = course->At(double(i) / count);
        places.push_back(slice);
        Vec2 flat(slice.middle.x, slice.middle.z);
        low = glm::min(low, flat);
        high = glm::max(high, flat);
    }
    corner = low - margin;
    columns = int((high.x - low.x + 2 * margin) / cellSize) + 1;
    rows = int((high.y - low.y + 2 * margin) / cellSize) + 1;
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            Vec2 place = corner + Vec2(column, row) * cellSize;
            float nearest = std::numeric_limits<float>::max(), roadHeight = 0;
            for (const Course::Slice& road : places) {
                float distance = glm::distance(place, Vec2(road.middle.x, road.middle.z)) - road.halfWidth;
                if (distance >= nearest) continue;
                nearest = distance;
                // It leans with the road and its verges.
                float sideways = glm::dot(Vec3(place.x, road.middle.y, place.y) - road.middle, road.right);
                float widest = road.halfWidth + LeaningVerge;
                roadHeight = road.At(std::clamp(sideways, -widest, widest)).y;
            }
            float away = Smoothed(Clamp01((nearest - verge) / slope));
            heights.push_back(Lerp(roadHeight - sink, NaturalHeight(place, nearest), away));
        }
}

float Terrain::HeightAt(Vec2 place) const {
    Vec2 cells = glm::clamp((place - corner) / cellSize, Vec2(0), Vec2(columns - 2, rows - 2) + 0.999f);
    auto column = size_t(cells.x), row = size_t(cells.y);
    auto at = [&](size_t x, size_t z) { return heights[(row + z) * size_t(columns) + column + x]; };
    Vec2 part = cells - glm::floor(cells);
    // As the two triangles of a cell lie.
    if (part.x < part.y) return at(0, 0) + (at(0, 1) - at(0, 0)) * part.y + (at(1, 1) - at(0, 1)) * part.x;
    return at(0, 0) + (at(1, 0) - at(0, 0)) * part.x + (at(1, 1) - at(1, 0)) * part.y;
}

void Terrain::MakeFaces() {
    MeshGrid grid;
    grid.castsShadows = false;
    std::vector<Vec3> points;
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            int index = row * columns + column;
            Vec2 place = corner + Vec2(column, row) * cellSize;
            points.emplace_back(place.x, heights[size_t(index)], place.y);
        }
    auto add = [&](int a, int b, int c) {
        std::array face = {points[size_t(a)], points[size_t(b)], points[size_t(c)]};
        Vec3 middle = (face[0] + face[1] + face[2]) / 3.0f;
        float light = 1 + grain * (2 * ChanceAt(a, c, seed) - 1);
        Color color = colors.At(Noise(Vec2(middle.x, middle.z) / patchSize, seed + 2));
        grid.AddFace(face, Color(color.r * light, color.g * light, color.b * light));
    };
    for (int row = 1; row < rows; ++row)
        for (int column = 1; column < columns; ++column) {
            int far = row * columns + column, near = far - columns;
            add(near - 1, far - 1, far);
            add(near - 1, far, near);
        }
    grid.Place(*object, material, "RaceGround");
}
