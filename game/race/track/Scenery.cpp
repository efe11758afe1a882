#include "game/race/track/Scenery.h"
#include "engine/physics/BoxCollider.h"
#include "engine/render/Material.h"
#include "game/race/track/Course.h"
#include "game/race/track/Terrain.h"
#include <algorithm>
#include <glm/geometric.hpp>

REGISTER_COMPONENT(Scenery);

static constexpr float RaceScale = 0.02f;    // of models, which are made in centimetres
static constexpr float HiddenBehind = 0.84f; // share of a thing's height that it hides of the ground
static constexpr float Reach = 12;           // from the road's edge up to which cars may hit things

float Scenery::Chance(float from, float to) { return Lerp(from, to, float(chance.Next(10000)) / 9999); }

template <class T> const T* Scenery::Pick(const std::vector<T>& list) {
    return list.empty() ? nullptr : &list[size_t(chance.Next(int(list.size())))];
}

void Scenery::OnCreated() {
    chance = SeededRandom(seed);
    for (double percent = 0; percent < 1; percent += 0.004) {
        Course::Slice slice = course->At(percent);
        edges.emplace_back(slice.middle.x, slice.halfWidth, slice.middle.z);
    }
    for (const Rule& rule : rules) rule.where == Where::Land ? PlaceOnLand(rule) : PlaceAlong(rule);
    walls.Place(*object, material);
    panes.Place(*object, glass);
    walls = panes = MeshGrid();
    edges = taken = {};
}

float Scenery::FromRoad(const Vec3& place) const {
    float nearest = std::numeric_limits<float>::max();
    for (const Vec3& edge : edges)
        nearest = std::min(nearest, glm::distance(Vec2(place.x, place.z), Vec2(edge.x, edge.z)) - edge.y);
    return nearest;
}

// The race's camera never turns: it looks down along Z.
bool Scenery::HidesRoad(const Vec3& place, const Vec3& extents) const {
    float width = std::max(extents.x, extents.z), behind = width + 2 * extents.y * HiddenBehind;
    return std::ranges::any_of(edges, [&](const Vec3& edge) {
        float ahead = edge.z - place.z;
        return std::abs(edge.x - place.x) < width + edge.y && ahead > 0 && ahead - edge.y < behind;
    });
}

bool Scenery::Take(const Vec3& place, float radius) {
    for (const Vec3& other : taken)
        if (glm::distance(Vec2(place.x, place.z), Vec2(other.x, other.z)) < radius + other.y) return false;
    taken.emplace_back(place.x, radius, place.z);
    return true;
}

void Scenery::PlaceAlong(const Rule& rule) {
    float length = course->Road().Length();
    int count = int(length * (rule.percent.y - rule.percent.x) / rule.spacing);
    for (int i = 0; i < count; ++i)
        for (float side : {-1.0f, 1.0f}) {
            float shift = Chance(-0.5f, 0.5f) * rule.disorder;
            double percent = Lerp(rule.percent.x, rule.percent.y, (float(i) + 0.5f + shift) / float(count));
            float curvature = course->CurvatureAt(percent);
            if (rule.where == Where::Straights && curvature != 0) continue;
            if (rule.where == Where::Bends && curvature == 0) continue;
            if (rule.side == Side::Left && side > 0) continue;
            if (rule.side == Side::Right && side < 0) continue;
            if (rule.side == Side::Inner && side * curvature <= 0) continue;
            if (rule.side == Side::Outer && side * curvature >= 0) continue;

            Course::Slice slice = course->At(percent);
            float distance = Chance(rule.distance.x, rule.distance.y);
            Vec3 position = slice.At(side * (slice.halfWidth + distance));
            if (FromRoad(position) < distance - 1) continue; // on another part of the road
            position.y = terrain->HeightAt({position.x, position.z});
            Vec3 ahead =
                rule.facing == Facing::Road ? slice.right * -side : glm::cross(slice.right, slice.up);
            float yaw = rule.facing == Facing::Any ? Chance(0, 360) : ToEuler(LookRotation(ahead)).y;
            Place(rule, {position, yaw});
        }
}

void Scenery::PlaceOnLand(const Rule& rule) {
    Vec2 low(std::numeric_limits<float>::max()), high = -low;
    for (const Vec3& edge : edges) {
        low = glm::min(low, Vec2(edge.x, edge.z) - rule.distance.y);
        high = glm::max(high, Vec2(edge.x, edge.z) + rule.distance.y);
    }
    for (float z = low.y; z < high.y; z += rule.spacing)
        for (float x = low.x; x < high.x; x += rule.spacing) {
            float way = rule.spacing * rule.disorder / 2;
            Vec3 position(x + Chance(-way, way), 0, z + Chance(-way, way));
            float yaw = Chance(0, 360), distance = FromRoad(position);
            // In blocks, as the course lies.
            if (rule.facing != Facing::Any) yaw = std::round(yaw / 90) * 90 + GetTransform().EulerAngles().y;
            if (distance < rule.distance.x || distance > rule.distance.y) continue;
            position.y = terrain->HeightAt({position.x, position.z});
            Place(rule, {position, yaw});
        }
}

void Scenery::Place(const Rule& rule, const Spot& spot) {
    auto* piece = Pick(rule.pieces);
    auto* color = Pick(rule.colors);
    float size = Chance(rule.size.x, rule.size.y) * RaceScale;
    if (piece) {
        const Mesh& mesh = **piece;
        Vec3 extents = mesh.bounds.extents * size;
        if (HidesRoad(spot.position, extents)) return;
        if (!Take(spot.position, std::max(extents.x, extents.z) * 0.8f)) return;
        Mat4 place = glm::mat4_cast(AngleAxis(spot.yaw, Up)) * glm::mat4(size);
        place[3] = Vec4(spot.position, 1);
        const Color* colors[] = {color, nullptr, Pick(glassColors)};
        for (size_t part = 0; part < mesh.parts.size(); ++part)
            (part == 2 ? panes : walls).Add(mesh, part, place, colors[part]);
        if (rule.solid > 0 && FromRoad(spot.position) < Reach) MakeSolid(mesh.bounds, spot, size, rule.solid);
    }
    if (rule.prop) rule.prop->InstantiateAt(spot.position, AngleAxis(spot.yaw, Up), object);
}

void Scenery::MakeSolid(const Bounds& bounds, const Spot& spot, float size, float share) {
    Object& solid = Object::Create("Solid", object);
    solid.transform.SetPosition(spot.position);
    solid.transform.SetEuler({0, spot.yaw, 0});
    solid.Add<BoxCollider>().SetBox(bounds.center * size, bounds.Size() * size * Vec3(share, 1, share));
}
