#pragma once
#include "engine/core/threads/ActionQueue.h"
#include "engine/scene/Component.h"

// Runs what other threads hand over, and actions after a delay.
class DelayedActionHandler : public Component {
public:
    // Any thread. The action runs on the main thread in the handler's next frame.
    void AddDelayedUpdateAction(std::function<void()> action) { DelayedUpdateActions.Add(std::move(action)); }
    // Counts real seconds. Nothing happens when the handler is gone by then.
    void DelayedActionByCoroutine(int delaySeconds, std::function<void()> action);

    void OnUpdate() override { DelayedUpdateActions.Drain(); }

private:
    Routine DelayedActionIE(int delaySeconds, std::function<void()> action);

    ActionQueue DelayedUpdateActions;
};
