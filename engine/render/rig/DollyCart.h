#pragma once
#include "engine/scene/Component.h"

// Carries its object along a closed, smooth path through points. One unit leads from point to point.
class DollyCart : public Component {
public:
    // Any number; it reads back within the path.
    void SetPosition(float newPosition);
    float Position() const { return position; }

    void OnCreated() override { SetPosition(position); }

private:
    float position = 0;
    std::vector<Vec3> points; // in the space of the object's parent

    SCENE_FIELDS(position, points)
};
