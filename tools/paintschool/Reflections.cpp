#include "tools/paintschool/Reflections.h"
#include "tools/paintschool/Place.h"
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

static constexpr int Fine = 64, Coarse = 16;

static Vec2 Fold(const Vec2& at) {
    return (1.0f - glm::abs(Vec2(at.y, at.x))) * Vec2(at.x < 0 ? -1 : 1, at.y < 0 ? -1 : 1);
}

Vec3 Reflections::WayTo(int cell, int side) {
    Vec2 at = (Vec2(cell % side, cell / side) + 0.5f) / float(side) * 2.0f - 1.0f;
    float height = 1 - std::abs(at.x) - std::abs(at.y);
    if (height < 0) at = Fold(at);
    return glm::normalize(Vec3(at.x, height, at.y));
}

Vec3 Reflections::Map::At(const Vec3& way) const {
    Vec2 at = Vec2(way.x, way.z) / (std::abs(way.x) + std::abs(way.y) + std::abs(way.z));
    if (way.y < 0) at = Fold(at);
    at = glm::clamp((at * 0.5f + 0.5f) * float(side) - 0.5f, 0.0f, float(side) - 1.001f);
    int x = int(at.x), y = int(at.y);
    const Vec3* cell = &cells[size_t(y * side + x)];
    float right = at.x - float(x), up = at.y - float(y);
    return glm::mix(glm::mix(cell[0], cell[1], right), glm::mix(cell[side], cell[side + 1], right), up);
}

// How much each cell of the coarse map adds to each other one.
static std::vector<float> Weights(const std::vector<Vec3>& ways, float sharpness) {
    std::vector<float> weights;
    for (const Vec3& to : ways) {
        size_t first = weights.size();
        float sum = 0;
        for (const Vec3& from : ways) {
            float size = std::pow(std::abs(from.x) + std::abs(from.y) + std::abs(from.z), 3.0f); // in the sky
            sum += weights.emplace_back(std::pow(std::max(glm::dot(to, from), 0.0f), sharpness) * size);
        }
        for (size_t i = first; i < weights.size(); ++i) weights[i] /= sum;
    }
    return weights;
}

Reflections::Map Reflections::Blurred(const Map& map, float sharpness) {
    static const std::vector<Vec3> ways = [] {
        std::vector<Vec3> list;
        for (int cell = 0; cell < Coarse * Coarse; ++cell) list.push_back(WayTo(cell, Coarse));
        return list;
    }();
    static const std::vector<float> flakes = Weights(ways, 9), matt = Weights(ways, 1);
    const std::vector<float>& weights = sharpness > 1 ? flakes : matt;
    Map result{Coarse, std::vector<Vec3>(Coarse * Coarse)};
    for (size_t to = 0; to < result.cells.size(); ++to)
        for (size_t from = 0; from < result.cells.size(); ++from)
            result.cells[to] += map.cells[from] * weights[to * result.cells.size() + from];
    return result;
}

Reflections::Reflections(const Place& place) : sharp{Fine, {}} {
    for (int cell = 0; cell < Fine * Fine; ++cell)
        sharp.cells.push_back(place.Seen({0, 0.7f, 0}, WayTo(cell, Fine)));
    Map coarse{Coarse, std::vector<Vec3>(Coarse * Coarse)};
    constexpr int Step = Fine / Coarse;
    for (int cell = 0; cell < Fine * Fine; ++cell)
        coarse.cells[size_t(cell / Fine / Step * Coarse + cell % Fine / Step)] +=
            sharp.cells[size_t(cell)] / float(Step * Step);
    blurred = Blurred(coarse, 9);
    soft = Blurred(coarse, 1);
}
