#include "engine/core/threads/Background.h"
#include "engine/core/time/Clock.h"
#include <condition_variable>
#include <future>
#include <list>
#include <thread>

namespace {

struct Alarm;
struct Jobs {
    std::mutex lock;
    std::condition_variable changed;
    std::list<std::function<void()>> stops; // one for each job under way
    int heldBack = 0;
    std::vector<std::weak_ptr<Alarm>> alarms;
};
// Never freed: a thread that cannot be stopped may outlive the main one.
Jobs& jobs = *new Jobs;

// Ends a delay on the main thread, so that its next frame already waits for the work again.
struct Alarm {
    std::promise<void> promise;
    const int callerPort;
    bool hasRung = false;

    explicit Alarm(int callerPort) : callerPort(callerPort) {}
    ~Alarm() { Ring(); }
    void Ring() {
        std::lock_guard guard(jobs.lock);
        if (std::exchange(hasRung, true)) return;
        --jobs.heldBack;
        promise.set_value();
        std::erase_if(jobs.alarms, [](auto& alarm) { return alarm.expired(); });
    }
};

}

void Background::Start(std::function<void()> work, std::function<void()> stop) {
    std::unique_lock guard(jobs.lock);
    auto place = jobs.stops.insert(jobs.stops.end(), std::move(stop));
    guard.unlock();
    std::thread([work = std::move(work), place]() mutable {
        work();
        work = nullptr;
        std::lock_guard guard(jobs.lock);
        jobs.stops.erase(place);
        jobs.changed.notify_all();
    }).detach();
}

void Background::WaitUntilIdle() {
    if (!Clock::IsVirtual()) return;
    std::unique_lock guard(jobs.lock);
    jobs.changed.wait(guard, [] { return int(jobs.stops.size()) <= jobs.heldBack; });
}

Background::HeldBack::HeldBack() {
    std::lock_guard guard(jobs.lock);
    ++jobs.heldBack;
    jobs.changed.notify_all();
}

Background::HeldBack::~HeldBack() {
    std::lock_guard guard(jobs.lock);
    --jobs.heldBack;
}

void Background::Delay(int64_t milliseconds, int callerPort) {
    auto alarm = std::make_shared<Alarm>(callerPort);
    auto waiting = alarm->promise.get_future();
    {
        std::lock_guard guard(jobs.lock); // no frame may begin between these two
        MainQueue::After(milliseconds, [alarm] { alarm->Ring(); });
        ++jobs.heldBack;
        jobs.alarms.push_back(alarm);
        jobs.changed.notify_all();
    }
    alarm = nullptr; // dropped timers end the delay too
    waiting.wait();
}

void Background::EndDelays(int callerPort) {
    std::unique_lock guard(jobs.lock);
    auto alarms = jobs.alarms;
    guard.unlock();
    for (auto& weak : alarms)
        if (auto alarm = weak.lock(); alarm && (callerPort == Anybody || callerPort == alarm->callerPort))
            alarm->Ring();
}

void Background::End() {
    std::unique_lock guard(jobs.lock);
    auto stops = jobs.stops;
    guard.unlock();
    for (auto& stop : stops)
        if (stop) stop();
    bool isIdle = false;
    for (int patience = 100; !isIdle && patience; --patience) {
        MainQueue::Clear(); // wakes what is delayed
        guard.lock();
        isIdle =
            jobs.changed.wait_for(guard, std::chrono::milliseconds(10), [] { return jobs.stops.empty(); });
        guard.unlock();
    }
    MainQueue::Clear();
}
