#include "engine/render/rig/TargetGroup.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(TargetGroup);

std::optional<Vec3> TargetGroup::Middle() const {
    Vec3 sum(0);
    float weight = 0;
    for (const Target& target : targets) {
        if (!target.object || target.weight <= 0) continue;
        sum += target.object->transform.Position() * target.weight;
        weight += target.weight;
    }
    if (weight == 0) return std::nullopt;
    return sum / weight;
}
