#include "game/track/Barrier.h"
#include "engine/physics/colliders/Collider.h"
#include "game/track/Course.h"
#include "game/track/MeshGrid.h"
#include <array>

REGISTER_COMPONENT(Barrier);

static constexpr float WalledBend = 0.02f; // curvature from which on cars are carried out
static constexpr float Foundation = 1.5f;  // below the road
static constexpr float SolidHeight = 12;   // nobody jumps over it
static constexpr float Overhang = 0.5f;    // of the cars that are seen, beyond their bodies

bool Barrier::IsNearBend(double percent) const {
    constexpr int Looks = 12;
    double reach = lead / course->Road().Length();
    for (int i = -Looks; i <= Looks; ++i)
        if (std::abs(course->CurvatureAt(percent + reach * i / Looks)) > WalledBend) return true;
    return false;
}

void Barrier::OnCreated() {
    MeshGrid shown, solid;
    int count = int(std::round(course->Road().Length() / length));
    for (float side : {-1.0f, 1.0f})
        for (int i = 0; i < count; ++i) {
            double from = double(i) / count, to = double(i + 1) / count;
            auto& turns = IsNearBend((from + to) / 2) ? stripes : colors;
            auto corner = [&](double percent, Vec2 place) {
                Course::Slice slice = course->At(percent);
                return slice.At(side * (slice.halfWidth + distance + place.x), place.y);
            };
            auto face = [&](MeshGrid& grid, Vec2 inner, Vec2 outer) {
                std::array corners = {corner(from, inner), corner(to, inner), corner(to, outer),
                                      corner(from, outer)};
                if (side < 0) std::swap(corners[1], corners[3]);
                grid.AddFace(corners, turns.at(size_t(i) % turns.size()));
            };
            face(shown, {0, -Foundation}, {0, height});
            face(shown, {0, height}, {thickness, height});
            face(shown, {thickness, height}, {thickness, -Foundation});
            face(solid, {-Overhang, -Foundation}, {-Overhang, SolidHeight});
        }
    shown.Place(*object, material);
    solid.Place(*object, nullptr, "Barrier");
    object->GetInChildren<Collider>()->friction = friction;
}
