#pragma once
#include "engine/scene/Component.h"

// Moves its object in a straight line, again and again.
class LoopMovement : public Component {
public:
    const Vec3& StartPosition() const { return _startPosition; }

    void OnStarted() override;
    void OnUpdate() override;

private:
    Vec3 _speed{0, 0, 0};
    Vec3 _loopPosition{0, 0, 0}; // it begins anew when it is farther from its parent than this
    Vec3 _startPosition{0, 0, 0};

    SCENE_FIELDS(_speed, _loopPosition)
};
