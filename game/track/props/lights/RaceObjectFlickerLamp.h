#pragma once
#include "engine/scene/Component.h"

class LightGlow;
class Renderer;

// A street lamp that a passing car may do for. What it shone on is left in the dark.
class RaceObjectFlickerLamp : public Component {
public:
    void FlickerLight();

private:
    void KillLight();

    Ref<LightGlow> lightSource;
    float flickerProbability = 0.5f;
    float turnOffProbability = 0.9f; // at once, if it does not flicker
    float turnOffTimeMin = 3, turnOffTimeMax = 5;
    std::vector<Ref<Renderer>> rendersGetNightMaterial;

    SCENE_FIELDS(lightSource, flickerProbability, turnOffProbability, turnOffTimeMin, turnOffTimeMax,
                 rendersGetNightMaterial)
    SCENE_OPERATIONS(FlickerLight)
};
