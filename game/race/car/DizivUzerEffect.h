#pragma once
#include "engine/scene/Component.h"

class Particles;

// A burst of particles, wherever something happens.
class DizivUzerEffect : public Component {
public:
    void EmitFrom(const Vec3& position, const Vec3& up);

private:
    Ref<Particles> effect;
    int minAmount = 5, maxAmount = 20; // the upper one excluded

    SCENE_FIELDS(effect, minAmount, maxAmount)
};
