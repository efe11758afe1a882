#include "engine/scene/motion/StepBlend.h"
#include "engine/core/Ref.h"
#include "engine/scene/Object.h"
#include <glm/geometric.hpp>
#include <ranges>
#include <vector>

namespace {

struct Move {
    Ref<Object> object;
    Vec3 fromPosition, position;
    Quat fromRotation, rotation;
};

// Further than anything drives in one step: a jump.
constexpr float LongestMove = 5, WidestTurn = 60;

std::vector<Move> moves;
bool isStepping = false;

}

void StepBlend::Moving(Object& object) {
    if (!isStepping) return;
    // Most are moved and turned in one go.
    for (const Move& move : std::views::reverse(moves))
        if (move.object == &object) return;
    const Transform& transform = object.transform;
    moves.push_back({&object, transform.LocalPosition(), {}, transform.LocalRotation(), {}});
}

StepBlend::Step::Step() {
    moves.clear();
    isStepping = true;
}

StepBlend::Step::~Step() { isStepping = false; }

StepBlend::Drawing::Drawing(float share) {
    for (Move& move : moves) {
        Object* object = move.object.Get();
        if (!object) continue;
        Transform& transform = object->transform;
        move.position = transform.LocalPosition();
        move.rotation = transform.LocalRotation();
        if (glm::distance(move.fromPosition, move.position) > LongestMove ||
            AngleBetween(move.fromRotation, move.rotation) > WidestTurn)
            continue;
        transform.Place(Lerp(move.fromPosition, move.position, share),
                        Slerp(move.fromRotation, move.rotation, share));
    }
}

StepBlend::Drawing::~Drawing() {
    for (Move& move : moves)
        if (Object* object = move.object.Get()) object->transform.Place(move.position, move.rotation);
}
