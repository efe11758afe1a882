#include "game/track/props/loose/DizivUzerCollisionEvent.h"
#include "engine/scene/Object.h"
#include "game/track/props/loose/DizivUzerPhysicProp.h"

REGISTER_COMPONENT(DizivUzerCollisionEvent);

void DizivUzerCollisionEvent::OnStarted() { physicsProp->SubscribeToCollision(Ref(this)); }

void DizivUzerCollisionEvent::ObjectHit() {
    if (std::exchange(hasActivatedBehaviour, true)) return;
    if (toggleActiveStateParent)
        for (Object* child : toggleActiveStateParent->Children()) child->SetActive(!child->IsActive());
    ObjectHitBehaviour();
}
