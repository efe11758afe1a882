#include "game/track/props/loose/CollideWithPhysicsObjects.h"
#include "engine/physics/Collision.h"
#include "engine/scene/Object.h"
#include "game/track/props/loose/DizivUzerPhysicProp.h"

REGISTER_COMPONENT(CollideWithPhysicsObjects);

void CollideWithPhysicsObjects::OnCollisionEnter(const Collision& collision) {
    if (auto* prop = collision.object->Get<DizivUzerPhysicProp>()) prop->Touch();
}
