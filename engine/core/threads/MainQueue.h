#pragma once
#include "engine/core/Entity.h"
#include "engine/core/threads/ActionQueue.h"

// Brings work to the main thread, and wakes actions after a time of the real clock.
namespace MainQueue {

// Any thread. The action runs in the next frame; what it posts itself runs in the same one.
void Post(ActionQueue::Action action);
// Any thread. The action runs in the first frame at or after the time, never inside the call. With an owner
// it is dropped when the owner dies; owners are named on the main thread only.
void After(int64_t milliseconds, ActionQueue::Action action, const Entity* owner = nullptr);

bool IsMainThread();

// For the frame loop.
void Run();
void Clear();

}
