#include "game/track/props/loose/CollisionEventPass.h"

REGISTER_COMPONENT(CollisionEventPass);

void CollisionEventPass::OnCollisionEnter(const Collision& collision) { OnObjectCollision.Raise(&collision); }
