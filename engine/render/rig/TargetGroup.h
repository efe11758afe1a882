#pragma once
#include "engine/scene/Component.h"

// Objects that a virtual camera keeps in the picture together.
class TargetGroup : public Component {
public:
    struct Target {
        Ref<Object> object;
        float weight = 1; // in the middle that is looked at; 0 leaves it out
        float radius = 1;

        FIELDS(object, weight, radius)
    };

    // Of those that still live; none when there are none.
    std::optional<Vec3> Middle() const;

    std::vector<Target> targets;

private:
    SCENE_FIELDS(targets)
};
