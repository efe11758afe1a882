#pragma once
#include "engine/scene/Lifecycle.h"

// Calls an operation on every live component that implements an interface, in scene order. Components of
// inactive objects only hear it when asked for. An error ends the broadcast and reaches the caller.
template <class Interface, class... Parameters, class... Args>
void Broadcast(void (Interface::*operation)(Parameters...), bool withInactive, Args&&... args) {
    std::vector<Ref<Component>> listeners;
    for (Object* root : Lifecycle::Roots())
        for (Component* component : root->GetAllInChildren<Component>(withInactive))
            if (dynamic_cast<Interface*>(component)) listeners.emplace_back(component);
    for (auto& listener : listeners)
        if (listener) (dynamic_cast<Interface&>(*listener).*operation)(args...);
}
