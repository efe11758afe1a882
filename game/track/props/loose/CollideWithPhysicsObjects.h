#pragma once
#include "engine/scene/Component.h"

// On what the car pulls: the props that it hits sound, fly and count as the car's own do.
class CollideWithPhysicsObjects : public Component {
public:
    void OnCollisionEnter(const Collision& collision) override;
};
