#pragma once
#include "engine/core/threads/Task.h"

// Work on other threads.
namespace Background {

// work returns an optional: the task's value, or none.
template <class Work> auto Run(Work work, std::function<void()> stop = {});

// On virtual time a frame begins only when this returns: when nothing is under way but what is held back.
void WaitUntilIdle();

// While it lives, one piece of work is held back on purpose, and virtual time does not wait for it.
class HeldBack {
public:
    HeldBack();
    ~HeldBack();
    HeldBack(const HeldBack&) = delete;
    HeldBack& operator=(const HeldBack&) = delete;
};
constexpr int Anybody = 0;
// Holds the calling thread back for a time of the game's clock; never for the main thread. A thread that
// serves a request names the port that it came from: the delay ends when the request is given up.
void Delay(int64_t milliseconds, int callerPort = Anybody);
// Whoever waits for delayed threads ends their delays first.
void EndDelays(int callerPort = Anybody);

// For the end of the program: drops all that waits for a frame, stops what can be stopped and gives the rest
// a moment to end.
void End();

void Start(std::function<void()> work, std::function<void()> stop);

}

template <class Work> auto Background::Run(Work work, std::function<void()> stop) {
    Task<typename std::invoke_result_t<Work>::value_type> task(stop);
    Start([task, work = std::move(work)]() mutable { task.FinishWith(work); }, stop);
    return task;
}
