#include "engine/core/MainQueue.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include <map>
#include <optional>
#include <thread>

namespace {

struct Timer {
    ActionQueue::Action action;
    std::optional<Entity::Identity> owner;
};

const std::thread::id mainThread = std::this_thread::get_id();
ActionQueue queue;
std::mutex timerLock;
std::multimap<double, Timer> timers;

std::optional<Timer> TakeDueTimer(double now) {
    std::lock_guard guard(timerLock);
    if (timers.empty() || timers.begin()->first > now) return {};
    Timer timer = std::move(timers.begin()->second);
    timers.erase(timers.begin());
    return timer;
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
    double now = Clock::RealSeconds(); // timers started by timers wait for the next frame
    while (auto timer = TakeDueTimer(now))
        if (!timer->owner || Entity::IsAlive(*timer->owner)) Log::Guarded("timer", timer->action);
}

void MainQueue::Clear() {
    queue.Clear();
    std::multimap<double, Timer> dropped;
    std::lock_guard guard(timerLock);
    dropped.swap(timers);
}
