#include "game/track/props/traffic/CarMoverResetter.h"
#include "engine/scene/Object.h"
#include "game/track/props/traffic/CarMover.h"

REGISTER_COMPONENT(CarMoverResetter);

void CarMoverResetter::OnTriggerEnter(Object& other) {
    if (other.tag != "Player") return;
    for (auto& mover : carmovers)
        if (mover->object->IsActiveInScene()) mover->Reset();
}
