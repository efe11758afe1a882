#pragma once
#include "engine/core/Log.h"
#include <concepts>
#include <functional>

// What the asker of a request wants to be told. It may be none, and an error in it ends it alone: the screen
// that asked may be gone by then.
template <class... Args> class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    template <class Action>
        requires(!std::same_as<Action, Callback> && std::invocable<Action&, Args...>)
    Callback(Action action) : action(std::move(action)) {}

    // False when an error has ended it.
    bool operator()(Args... args) const {
        return !action || Log::Guarded("callback of a request", [&] { action(args...); });
    }
    explicit operator bool() const { return bool(action); }

private:
    std::function<void(Args...)> action;
};
