#include "engine/core/threads/MainQueue.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include <map>
#include <optional>
#include <thread>
#include <vector>

namespace {

struct Timer {
    ActionQueue::Action action;
    std::optional<Entity::Identity> owner;
};

const std::thread::id mainThread = std::this_thread::get_id();
// Never freed: a thread that cannot be stopped may outlive the main one.
ActionQueue& queue = *new ActionQueue;
std::mutex timerLock;
auto& timers = *new std::multimap<double, Timer>;

std::vector<Timer> TakeDueTimers(double now) {
    std::lock_guard guard(timerLock);
    std::vector<Timer> due;
    while (!timers.empty() && timers.begin()->first <= now) {
        due.push_back(std::move(timers.begin()->second));
        timers.erase(timers.begin());
    }
    return due;
}

}

void MainQueue::Post(ActionQueue::Action action) { queue.Add(std::move(action)); }

void MainQueue::After(int64_t milliseconds, ActionQueue::Action action, const Entity* owner) {
    Timer timer{std::move(action), {}};
    if (owner) timer.owner = owner->GetIdentity();
    std::lock_guard guard(timerLock);
    timers.emplace(Clock::RealSeconds() + double(milliseconds) / 1000, std::move(timer));
}

bool MainQueue::IsMainThread() { return std::this_thread::get_id() == mainThread; }

void MainQueue::Run() {
    queue.Drain();
    // Taken all at once: timers started by timers wait for the next frame.
    for (Timer& timer : TakeDueTimers(Clock::RealSeconds()))
        if (!timer.owner || Entity::IsAlive(*timer.owner)) Log::Guarded("timer", timer.action);
}

void MainQueue::Clear() {
    queue.Clear();
    std::multimap<double, Timer> dropped;
    std::lock_guard guard(timerLock);
    dropped.swap(timers);
}
