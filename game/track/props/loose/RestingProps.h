#pragma once
#include "engine/scene/Component.h"

class Collider;
class RigidBody;

// Keeps the loose props below it out of the physics while they lie still and neither the race car nor what it
// pulls is about to touch them, so that a track may have any number.
class RestingProps : public Component {
public:
    static constexpr int CallbackOrder = -5; // after the car was driven, before it moves

    void OnStarted() override;
    void OnFixedStep() override;

private:
    struct Prop {
        Ref<RigidBody> body;
        Ref<Collider> collider;
        Vec3 place{0, 0, 0}; // where it rests
        bool isResting = false;

        void SetResting(bool set);
    };

    std::vector<Prop> props;
};
