#pragma once
#include "engine/scene/Component.h"

// Lamps over the start line: one more turns red with each number of the countdown, and all turn green as the
// race starts.
class StartLights : public Component {
public:
    void OnStarted() override;
    void OnUpdate() override;

private:
    std::vector<Ref<Object>> redLamps;
    Ref<Object> greenLamps;
    size_t counted = 0;

    SCENE_FIELDS(redLamps, greenLamps)
};
