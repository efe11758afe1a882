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

    // For who wants to know that it happened, and no more.
    template <class Action>
        requires(sizeof...(Args) > 0 && !std::invocable<Action&, Args...> && std::invocable<Action&>)
    Callback(Action action) {
        if constexpr (std::constructible_from<bool, const Action&>)
            if (!bool(action)) return;
        this->action = [action = std::move(action)](Args...) mutable { action(); };
    }

    // False when an error has ended it.
    bool operator()(Args... args) const {
        return !action || Log::Guarded("callback of a request", [&] { action(args...); });
    }
    explicit operator bool() const { return bool(action); }

private:
    std::function<void(Args...)> action;
};

class BackendAnswer;
// Told why a request came to nothing.
using OnFailed = Callback<const BackendAnswer&>;
