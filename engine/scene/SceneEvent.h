#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fields.h"
#include "engine/scene/Operation.h"

// An event of a component that scene files bind to operations by name; code may listen as well.
class SceneEvent {
public:
    struct Call {
        Ref<Component> target;
        std::string operation;
        Argument argument; // in place of what the event hands over
    };

    SceneEvent() = default;
    // Copies of a component keep what its file has bound, not who listened to the original.
    SceneEvent(const SceneEvent& other) : calls(other.calls) {}
    SceneEvent& operator=(const SceneEvent& other);

    // Bound operations first, then listeners.
    void Raise(const Argument& argument = {}) const;

    void Add(std::function<void()> listener);
    void Add(const Entity* owner, std::function<void()> listener);
    // Leaves this one listener, or none; bound operations go too.
    void Replace(std::function<void()> listener);

    std::vector<Call> calls;

private:
    Event<const Argument&> listeners;
};
