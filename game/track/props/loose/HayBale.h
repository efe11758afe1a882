#pragma once
#include "engine/scene/Component.h"

// Straw flies when a car hits it.
class HayBale : public Component {
public:
    void OnEnabled() override;
    void OnCollisionEnter(const Collision& collision) override;

private:
    Ref<Object> hayParticles;

    SCENE_FIELDS(hayParticles)
};
