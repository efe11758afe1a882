#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"

// Tells others when its object hits anything.
class CollisionEventPass : public Component {
public:
    SceneEvent OnObjectCollision; // with the collision

    void OnCollisionEnter(const Collision& collision) override;

private:
    SCENE_FIELDS(OnObjectCollision)
};
