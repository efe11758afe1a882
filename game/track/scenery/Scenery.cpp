#include "game/track/scenery/Scenery.h"
#include "engine/render/models/Surface.h"
#include "game/data/races/Track.h"
#include "game/track/Course.h"
#include "game/track/RoadSurface.h"
#include "game/track/scenery/Terrain.h"
#include <algorithm>
#include <glm/geometric.hpp>

REGISTER_COMPONENT(Scenery);

using Where = SceneryRule::Where;
using Side = SceneryRule::Side;
using Facing = SceneryRule::Facing;

static constexpr float RaceScale = 0.02f; // of models, which are made in centimetres
static constexpr float BendEnd = 14;      // of the straights before and behind a sharp bend
static constexpr float Leeway = 0.5f;     // of distances, since the road curves along things

static Mat4 MatrixOf(const Pose& pose, float size) {
    Mat4 matrix = glm::mat4_cast(pose.rotation) * Mat4(size);
    matrix[3] = Vec4(pose.position, 1);
    return matrix;
}

float Scenery::Chance(Vec2 range) { return Lerp(range.x, range.y, float(chance.Next(10000)) / 9999); }

template <class T> const T* Scenery::Pick(const std::vector<T>& list) {
    return list.empty() ? nullptr : &list[size_t(chance.Next(int(list.size())))];
}

void Scenery::OnCreated() {
    course = object->GetInParents<Course>();
    plots.emplace(*course);
    for (const SceneryRule& rule : rules) {
        chance = SeededRandom(seed++); // a change to one rule leaves the others' things in their places
        placed.clear();
        rule.where == Where::Land ? PlaceOnLand(rule) : PlaceAlong(rule);
    }
    walls.Place(*object, material);
    panes.castsShadows = false;
    panes.Place(*object, Glass().material);
    plots.reset();
}

const Scenery::Glazing& Scenery::Glass() const {
    return Track::currentTrackVariant == TrackVariant::Night ? byNight : byDay;
}

Scenery::Thing Scenery::Choose(const SceneryRule& rule) {
    auto* piece = Pick(rule.pieces);
    float size = Chance(rule.size) * RaceScale;
    if (!piece) return {nullptr, size, {Up, Vec3(1)}};
    const Bounds& box = (*piece)->bounds;
    return {*piece, size, {box.center * size, box.extents * size}};
}

void Scenery::PlaceAlong(const SceneryRule& rule) {
    int count = std::max(int(course->Road().Length() * (rule.percent.y - rule.percent.x) / rule.spacing), 1);
    for (int i = 0; i < count; ++i) {
        if (i % int(rule.run.x + rule.run.y) >= int(rule.run.x)) continue;
        for (float side : {-1.0f, 0.0f, 1.0f}) {
            float share = (float(i) + 0.5f + Chance({-0.5f, 0.5f}) * rule.disorder) / float(count);
            double percent = Lerp(rule.percent.x, rule.percent.y, share);
            if (!Suits(rule, percent, side)) continue;
            side == 0 ? PlaceOnRoad(rule, percent) : PlaceBeside(rule, percent, side);
        }
    }
}

bool Scenery::Suits(const SceneryRule& rule, double percent, float side) const {
    double end = BendEnd / course->Road().Length();
    float here = course->CurvatureAt(percent);
    float bend = std::max({here, course->CurvatureAt(percent - end), course->CurvatureAt(percent + end)},
                          [](float a, float b) { return std::abs(a) < std::abs(b); });
    Where where = std::abs(here) > Course::SharpBend   ? Where::Bends
                  : std::abs(bend) > Course::SharpBend ? Where::BendEnds
                                                       : Where::Straights;
    if (rule.where != Where::Road && rule.where != where) return false;
    switch (rule.side) {
    case Side::Both:
        return side != 0;
    case Side::Left:
        return side < 0;
    case Side::Right:
        return side > 0;
    case Side::Inner:
        return side * bend > 0;
    case Side::Outer:
        return side * bend < 0;
    case Side::Middle:
        return side == 0;
    }
}

void Scenery::PlaceBeside(const SceneryRule& rule, double percent, float side) {
    Course::Slice slice = course->At(percent);
    float along = ToEuler(LookRotation(glm::cross(slice.right, Up))).y;
    float turn = rule.facing == Facing::Road     ? -90 * side
                 : rule.facing == Facing::Across ? -90
                 : rule.facing == Facing::Any    ? Chance({0, 360})
                                                 : 0;
    Thing thing = Choose(rule);
    Bounds turned = thing.box.Transformed(glm::mat4_cast(AngleAxis(turn, Up)));
    float fromEdge = Chance(rule.distance) + turned.extents.x - side * turned.center.x;
    Pose pose{slice.At(side * (slice.halfWidth + fromEdge)), AngleAxis(along + turn, Up)};
    std::optional<float> verge = surface->VergeHeight(fromEdge);
    pose.position.y = verge ? pose.position.y + *verge : -INFINITY;
    PlaceIfFree(rule, thing, pose);
}

// Paint and the like: it leans with the road, and keeps others of its kind away.
void Scenery::PlaceOnRoad(const SceneryRule& rule, double percent) {
    Course::Slice slice = course->At(percent);
    Pose pose{slice.At(Chance(rule.distance)), LookRotation(glm::cross(slice.right, slice.up), slice.up)};
    if (rule.facing == Facing::Across) pose.rotation *= AngleAxis(-90, Up);
    if (rule.facing == Facing::Any) pose.rotation *= AngleAxis(Chance({0, 360}), Up);
    Thing thing = Choose(rule);
    Plot plot = Plot::Below(thing.box, pose);
    if (plots->IsFree(plot) && IsWanted(rule, pose.position)) Place(rule, thing, pose);
}

void Scenery::PlaceOnLand(const SceneryRule& rule) {
    // In rows as the course lies; the area is wide enough to be turned.
    Rect area = plots->Area(rule.distance.y + rule.spacing);
    Pose middle{{area.Center().x, 0, area.Center().y}, GetTransform().Rotation()};
    float reach = glm::length(area.size) / 2, way = rule.spacing * rule.disorder / 2;
    for (float z = -reach; z < reach; z += rule.spacing)
        for (float x = -reach; x < reach; x += rule.spacing) {
            float yaw = rule.facing == Facing::Any ? Chance({0, 360}) : 90 * float(chance.Next(4));
            Pose pose =
                middle * Pose{{x + Chance({-way, way}), 0, z + Chance({-way, way})}, AngleAxis(yaw, Up)};
            pose.position.y = -INFINITY;
            if (area.Contains({pose.position.x, pose.position.z})) PlaceIfFree(rule, Choose(rule), pose);
        }
}

bool Scenery::IsWanted(const SceneryRule& rule, const Vec3& place) const {
    auto isNear = [&](const Vec3& other) { return glm::distance(place, other) < rule.apart; };
    return int(placed.size()) < rule.most && std::ranges::none_of(placed, isNear);
}

// It stands on the land, unless it is higher already.
void Scenery::PlaceIfFree(const SceneryRule& rule, const Thing& thing, Pose pose) {
    pose.position.y = std::max(pose.position.y, terrain->HeightAt({pose.position.x, pose.position.z}));
    Plot plot = Plot::Below(thing.box, pose), claim = plot;
    claim.half *= rule.room;
    if (!plots->IsNearRoad(plot, rule.distance.y + Leeway)) return;
    if (plots->IsNearRoad(plot, rule.distance.x - Leeway)) return;
    if (!IsWanted(rule, pose.position) || !plots->IsFree(claim)) return;
    if (!rule.isSlim && plots->HidesRoad(claim, thing.box.Max().y)) return;
    for (Vec2 corner : claim.Corners())
        if (std::abs(terrain->HeightAt(corner) - pose.position.y) > rule.unevenness) return;
    Place(rule, thing, pose);
}

void Scenery::Place(const SceneryRule& rule, const Thing& thing, const Pose& pose) {
    Plot claim = Plot::Below(thing.box, pose);
    claim.half *= rule.room;
    plots->Take(claim);
    placed.push_back(pose.position);
    Mat4 place = MatrixOf(pose, thing.size);
    if (thing.piece) AddPiece(thing.piece, rule, place);
    for (const SceneryFilling& filling : rule.fillings) Fill(filling, place);
    if (rule.prop)
        rule.prop->InstantiateAt(pose.position, pose.rotation, rule.parent ? rule.parent.Get() : object);
}

void Scenery::Fill(const SceneryFilling& filling, const Mat4& place) {
    Vec2 off(-filling.disorder, filling.disorder);
    for (int row = 0; row < filling.rows; ++row)
        for (int i = 0; i < filling.count; ++i) {
            if (Chance({0, 1}) > filling.share) continue;
            Vec3 at = filling.at + filling.step * float(i) + filling.rowStep * float(row);
            Pose pose{at + Vec3{Chance(off), 0, Chance(off)}, AngleAxis(Chance(filling.yaw), Up)};
            Mat4 own = MatrixOf(pose, Chance(filling.size));
            AddPiece(*Pick(filling.pieces), filling, place * own);
        }
}

void Scenery::AddPiece(const AssetPtr<Mesh>& piece, const SceneryChoice& choice, const Mat4& place) {
    using Slot = Surface::Slot;
    const Color* paint = Pick(choice.colors);
    walls.Add(piece, size_t(Slot::Paint), place, [&](const Color& own) { return paint ? *paint : own; });
    walls.Add(piece, size_t(Slot::Trim), place, std::identity());
    // Lamps are of bright glass, and keep their colours.
    panes.Add(piece, size_t(Slot::Glass), place, [&](const Color& own) {
        bool isLamp = std::max({own.r, own.g, own.b}) > 0.9f;
        return isLamp ? own : *Pick(Glass().colors);
    });
}
