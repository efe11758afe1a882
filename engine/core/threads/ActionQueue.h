#pragma once
#include <deque>
#include <functional>
#include <mutex>

// Work that any thread may hand over, run in order by whoever drains it.
class ActionQueue {
public:
    using Action = std::function<void()>;

    void Add(Action action);
    // Runs until nothing is left, what the actions add included. An error ends the drain; the rest stays.
    void Drain();
    void Clear();

private:
    std::mutex lock;
    std::deque<Action> actions;
};
