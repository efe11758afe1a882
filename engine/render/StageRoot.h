#pragma once
#include "engine/scene/Component.h"

// Marks a small world of its own: cameras and lights below it see only what is below it, and no others see
// that.
class StageRoot : public Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;

    // The stage that an object stands on; none in the scene itself.
    static const Object* Of(const Object& object);
};
