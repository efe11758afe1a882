#pragma once
#include "engine/core/Ref.h"
#include <coroutine>
#include <functional>
#include <source_location>
#include <string_view>
#include <utility>

class RunningRoutine;

// What a sequence can wait for with co_await, besides another sequence.
struct NextFrame {};
struct NextStep {}; // of physics
struct Seconds {    // of game time
    double seconds;
};
struct RealSeconds {
    double seconds;
};
struct Until { // tested at once, then once a frame
    std::function<bool()> condition;
};

// A sequence that is under way, or has ended.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(RunningRoutine* routine);
    bool IsRunning() const { return routine.IsAlive(); }

    const Ref<RunningRoutine>& Running() const { return routine; }

private:
    Ref<RunningRoutine> routine;
};

// A timed sequence, written as a coroutine:
//     Routine BlinkIE(int times) { while (times-- > 0) { lamp->Switch(); co_await Seconds(0.5); } }
// Arguments are taken by value, since the callers' variables are gone after the first wait. A lambda that
// captures must not be one, for the same reason.
class [[nodiscard]] Routine {
public:
    class promise_type;
    using Coroutine = std::coroutine_handle<promise_type>;

    explicit Routine(Coroutine coroutine) : coroutine(coroutine) {}
    Routine(Routine&& other) noexcept : coroutine(std::exchange(other.coroutine, {})) {}
    ~Routine() {
        if (coroutine) coroutine.destroy();
    }
    Coroutine Release() { return std::exchange(coroutine, {}); }

private:
    Coroutine coroutine;
};

class Routine::promise_type {
public:
    explicit promise_type(std::source_location place = std::source_location::current()) : place(place) {}
    Routine get_return_object() { return Routine(Coroutine::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }

    struct Waiting {
        bool isOver;
        bool await_ready() const { return isOver; }
        void await_suspend(Coroutine) const {}
        void await_resume() const {}
    };
    Waiting await_transform(NextFrame);
    Waiting await_transform(NextStep);
    Waiting await_transform(Seconds time);
    Waiting await_transform(RealSeconds time);
    Waiting await_transform(Until until);
    // An error in the awaited sequence ends that one alone.
    Waiting await_transform(Routine routine);
    Waiting await_transform(RoutineHandle routine);

    // The coroutine's own name, without class and arguments.
    std::string_view Name() const;

    RunningRoutine* runner = nullptr;
    std::exception_ptr error;

private:
    std::source_location place;
};
