#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include <condition_variable>
#include <future>
#include <list>
#include <thread>

namespace {

struct Jobs {
    std::mutex lock;
    std::condition_variable changed;
    std::list<std::function<void()>> stops; // one for each job under way
    int heldBack = 0;
};
// Never freed: a thread that cannot be stopped may outlive the main one.
Jobs& jobs = *new Jobs;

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

void Background::Delay(int64_t milliseconds) {
    // Ends the delay when the timer is due, or is dropped at the end of the program. That happens on the main
    // thread, so that its next frame already waits for the work again.
    struct Alarm {
        std::promise<void> promise;
        ~Alarm() {
            std::lock_guard guard(jobs.lock);
            --jobs.heldBack;
            promise.set_value();
        }
    };
    auto alarm = std::make_shared<Alarm>();
    auto waiting = alarm->promise.get_future();
    {
        std::lock_guard guard(jobs.lock); // no frame may begin between these two
        MainQueue::After(milliseconds, [alarm = std::move(alarm)]() mutable { alarm = nullptr; });
        ++jobs.heldBack;
        jobs.changed.notify_all();
    }
    waiting.wait();
}

void Background::End() {
    std::unique_lock guard(jobs.lock);
    auto stops = jobs.stops;
    guard.unlock();
    for (auto& stop : stops)
        if (stop) stop();
    guard.lock();
    jobs.changed.wait_for(guard, std::chrono::seconds(1), [] { return jobs.stops.empty(); });
}
