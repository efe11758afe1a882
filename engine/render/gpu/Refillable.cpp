#include "engine/render/gpu/Refillable.h"

Refillable::~Refillable() {
    if (lastShown != Never) shown.erase(this); // others may belong to another thread
}

void Refillable::NoteShown() const {
    if (lastShown == Never) shown.insert(this);
    lastShown = pictureCount;
}

void Refillable::FreeUnseen() {
    constexpr int FewPictures = 3;
    std::erase_if(shown, [](const Refillable* one) {
        if (one->lastShown >= pictureCount - FewPictures) return false;
        one->FreeMemory();
        one->lastShown = Never;
        return true;
    });
}
