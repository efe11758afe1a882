#pragma once
#include "engine/scene/Component.h"

class DizivUzerPhysicProp;

// Switches things on and off when a prop is hit for the first time.
class DizivUzerCollisionEvent : public Component {
public:
    void ObjectHit();

    void OnStarted() override;

protected:
    // What else a kind of prop does then.
    virtual void ObjectHitBehaviour() {}

private:
    Ref<Object> toggleActiveStateParent; // of its children
    Ref<DizivUzerPhysicProp> physicsProp;
    bool hasActivatedBehaviour = false;

    SCENE_FIELDS(toggleActiveStateParent, physicsProp)
};
