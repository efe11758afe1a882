#pragma once
#include "engine/physics/Placement.h"
#include "engine/scene/Object.h"
#include <memory>

class btCollisionObject;
class ColliderShape;
class RigidBody;

// Something solid, or a trigger that only tells what is inside it. It belongs to the nearest body above it;
// without one it is scenery.
class Collider : public Component {
public:
    Collider();
    ~Collider() override;

    float friction = 0.5f; // of scenery; set before it is first simulated

    bool IsTrigger() const { return isTrigger; }
    // None for scenery.
    RigidBody* Body() const;

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    // Around the object's place, at its size.
    virtual std::unique_ptr<ColliderShape> MakeShape(const Vec3& scale) const = 0;
    void SizeChanged() { isStale = true; }

private:
    friend class Contacts;
    friend class PhysicsWorld;
    friend class RigidBody;

    // Takes over what game code did since the last step.
    void Follow();
    void PlaceScenery();
    void Leave();
    // No part of its body any more.
    void Detach();
    Pose ShapePose() const;

    bool isTrigger = false, isStale = true, isMoving = false;
    RigidBody* body = nullptr;
    uint32_t order = 0; // the same for all shapes of one object
    Mat4 matrix{0};
    Placement place; // in the body, or in the world
    std::unique_ptr<ColliderShape> shape;
    std::unique_ptr<btCollisionObject> scenery; // none for solid parts of a body

    SCENE_FIELDS(isTrigger)
};
