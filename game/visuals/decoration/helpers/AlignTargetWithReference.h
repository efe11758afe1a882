#pragma once
#include "engine/scene/Component.h"

class MeshRenderer;

// Makes one model fill the very room that another one takes.
class AlignTargetWithReference : public Component {
public:
    // All four steps, in their order.
    void AlignObjects();

    void SetRotation();
    void SetPosition();
    void SetScale();
    void SetOffset();

private:
    Ref<MeshRenderer> reference, target;

    SCENE_FIELDS(reference, target)
    SCENE_OPERATIONS(AlignObjects, SetRotation, SetPosition, SetScale, SetOffset)
};
