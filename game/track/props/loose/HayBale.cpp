#include "game/track/props/loose/HayBale.h"
#include "engine/physics/Collision.h"
#include "engine/physics/Layers.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(HayBale);

void HayBale::OnEnabled() { hayParticles->SetActive(false); }

void HayBale::OnCollisionEnter(const Collision& collision) {
    if (collision.object->layer == Layers::CarBody) hayParticles->SetActive(true);
}
