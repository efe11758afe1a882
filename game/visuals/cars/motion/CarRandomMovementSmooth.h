#pragma once
#include "engine/scene/Component.h"

// Lets a car's body rise, pitch and roll softly, as over a rough road.
class CarRandomMovementSmooth : public Component {
public:
    Ref<Object> objectToMove;

    void OnStarted() override;
    void OnDisabled() override { StopAll(); }

private:
    Routine BobIE();

    float cycleLength = 0.15f; // the longest way between two poses, in seconds
    float yOffset = 4.3f, pitchOffset = 4.3f, rollOffset = 3;
    Vec3 _startPos{0, 0, 0}, _startRot{0, 0, 0};

    SCENE_FIELDS(objectToMove, cycleLength, yOffset, pitchOffset, rollOffset)
};
