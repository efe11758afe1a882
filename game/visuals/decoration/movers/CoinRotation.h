#pragma once
#include "engine/scene/Component.h"

// Lets its object tumble, each one in a way of its own; also while the game stands still.
class CoinRotation : public Component {
public:
    void OnStarted() override;
    void OnUpdate() override;

private:
    Vec3 rotationSpeed{0, 0, 0};
    Vec3 angles{0, 0, 0}; // read back from the object, the pitch would get stuck at a right angle
};
