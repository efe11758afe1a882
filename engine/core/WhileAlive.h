#pragma once
#include "engine/core/Ref.h"
#include <functional>
#include <type_traits>

// For answers that may arrive when the screen that asked has gone: the action, or the owner's operation, runs
// only while its owner is there.
template <class Owner, class Action> auto WhileAlive(Owner* owner, Action action) {
    return [owner = Ref<Owner>(owner), action](const auto&... values) {
        if (!owner) return;
        if constexpr (std::is_member_function_pointer_v<Action>)
            std::invoke(action, owner.Get(), values...);
        else
            action(values...);
    };
}
