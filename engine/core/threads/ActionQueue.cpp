#include "engine/core/threads/ActionQueue.h"
#include "engine/core/Log.h"

void ActionQueue::Add(Action action) {
    std::lock_guard guard(lock);
    actions.push_back(std::move(action));
}

void ActionQueue::Drain() {
    for (;;) {
        Action next;
        {
            std::lock_guard guard(lock);
            if (actions.empty()) return;
            next = std::move(actions.front());
            actions.pop_front();
        }
        if (!Log::Guarded("main-thread queue", next)) return;
    }
}

void ActionQueue::Clear() {
    std::deque<Action> dropped; // freed outside the lock: an action's captures may add work
    std::lock_guard guard(lock);
    dropped.swap(actions);
}
