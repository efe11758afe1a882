#include "engine/core/Entity.h"
#include <vector>

namespace {

struct Slot {
    uint32_t generation = 1;
    uint32_t deadSince = 0; // batch, 0 while alive
};

// Never freed: statics of the game may let go of their objects after it would have been.
std::vector<Slot>& slots = *new std::vector<Slot>(1);
std::vector<uint32_t>& freeSlots = *new std::vector<uint32_t>;

}

uint32_t Entity::currentBatch = 0;

Entity::Entity() {
    if (freeSlots.empty()) {
        freeSlots.push_back(uint32_t(slots.size()));
        slots.emplace_back();
    }
    identity = {freeSlots.back(), slots[freeSlots.back()].generation};
    freeSlots.pop_back();
}

Entity::~Entity() {
    Slot& slot = slots[identity.index];
    ++slot.generation;
    slot.deadSince = 0;
    freeSlots.push_back(identity.index);
}

void Entity::MarkDead(uint32_t batch) { slots[identity.index].deadSince = batch; }

bool Entity::IsAlive(Identity identity) {
    const Slot& slot = slots[identity.index];
    return slot.generation == identity.generation && (!slot.deadSince || slot.deadSince == currentBatch);
}
