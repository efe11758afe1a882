#pragma once
#include "engine/scene/Component.h"

// Lets a standing car bob as if it drove.
class RandomCarMovement : public Component {
public:
    float yOffset = 4; // how high, in the model's units

    void SetBodyTilt(float angle);
    void SetBodyPitch(float angle);
    void EnableWheelsTurning() { simulateWheelsTurning = true; }

    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;

private:
    Routine BobIE();
    Transform& Body();

    float timeOffset = 0.15f; // the longest way between two heights, in seconds
    float pitchAmount = 2;
    bool pitchChangeOnMovement = false, simulateWheelsTurning = false, instantiated = false;
    Vec3 startPosition{0, 0, 0};

    SCENE_FIELDS(yOffset, timeOffset, pitchAmount, pitchChangeOnMovement, simulateWheelsTurning)
};
