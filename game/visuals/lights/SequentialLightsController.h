#pragma once
#include "engine/scene/Component.h"

class LightGlow;

// Lights that run along a row of lamps.
class SequentialLightsController : public Component {
public:
    std::vector<Ref<LightGlow>> lights;

    void OnStarted() override;
    void OnUpdate() override;

private:
    int Next(int index, int steps) const;
    void Switch(bool on);

    float timeBetweenTurnOn = 0.5f;
    bool shouldFlipOnReversedRun = false, isReversed = false;
    std::vector<int> multipleLightsOffset; // others that shine at the same time
    int step = 1;
    Ref<SequentialLightsController> overrideThisController; // whose lamps this one takes over

    float currentTime = 0, lastTime = 0;
    int currentIndex = 0;

    SCENE_FIELDS(lights, timeBetweenTurnOn, shouldFlipOnReversedRun, isReversed, multipleLightsOffset, step,
                 overrideThisController)
};
