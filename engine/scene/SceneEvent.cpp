/*
 * Runs the calls bound in scene files with their own arguments or the event's, and wraps listeners
 * that take no argument.
 */
#include "engine/scene/SceneEvent.h"
#include "engine/scene/Component.h"

SceneEvent& SceneEvent::operator=(const SceneEvent& other) {
    calls = other.calls;
    return *this;
}

void SceneEvent::Raise(const Argument& argument) const {
    // The loop runs over a copy, because an operation may call Replace on this event and clear the
    // calls.
    auto bound = calls;
    auto listening = listeners;
    for (Call& call : bound) {
        Component* target = call.target.Get();
        // A bound argument wins over the one handed in.
        if (target)
            target->Class().Operate(*target, call.operation,
                                    call.argument.IsNothing() ? &argument : &call.argument);
    }
    listening.Raise(argument);
}

void SceneEvent::Add(std::function<void()> listener) {
    listeners.Add([listener = std::move(listener)](const Argument&) { listener(); });
}

void SceneEvent::Add(const Entity* owner, std::function<void()> listener) {
    listeners.Add(owner, [listener = std::move(listener)](const Argument&) { listener(); });
}

void SceneEvent::Replace(std::function<void()> listener) {
    calls.clear();
    listeners.RemoveAll();
    if (listener) Add(std::move(listener));
}
