#pragma once
#include "engine/core/Ref.h"
#include <functional>
#include <type_traits>

// For answers that may arrive when the screen that asked has gone: the action, or the owner's operation, runs
// only while its owner is there.
template <class Owner, class Action> auto WhileAlive(Owner* owner, Action action) {
    return [owner = Ref<Owner>(owner), action](auto&&... values) {
        if (!owner) return;
        if constexpr (std::is_member_function_pointer_v<Action>)
            std::invoke(action, owner.Get(), values...);
        else
            action(values...);
    };
}

// A member of whoever asks again and again, and wants the last answer alone.
class Latest {
public:
    // As WhileAlive, and only while no newer request was made. `otherwise` clears away what came too late.
    template <class Owner, class Action, class Otherwise>
    auto Only(Owner* owner, Action action, Otherwise otherwise) {
        return [this, owner = Ref<Owner>(owner), number = ++requests, action, otherwise](auto&&... values) {
            if (owner && number == requests)
                WhileAlive(owner.Get(), action)(values...);
            else
                otherwise(values...);
        };
    }
    template <class Owner, class Action> auto Only(Owner* owner, Action action) {
        return Only(owner, std::move(action), [](auto&&...) {});
    }
    // Forgets the pending request.
    void Drop() { ++requests; }

private:
    unsigned requests = 0;
};
