#pragma once
#include "engine/core/Error.h"
#include "engine/core/threads/MainQueue.h"
#include <atomic>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

enum class TaskState { UnderWay, Value, NoValue, Cancelled, Failed };

// Thrown by a task's work to end it without a value, telling why; the code is an HTTP status or the like.
class NoValue : public Error {
public:
    explicit NoValue(const std::string& reason, int code = 0) : Error(reason), code(code) {}
    const int code;
};

// Work that goes on aside from the frames, and what became of it. Copies share one outcome, which always
// arrives through the main queue, never inside a call.
template <class T> class Task {
public:
    using Action = std::function<void()>;
    using Continuation = std::function<void(const Task&)>;

    // stop makes the work end early, if it can. Any thread may call it, more than once.
    explicit Task(Action stop = {}) : outcome(std::make_shared<Outcome>()) {
        outcome->stop = std::move(stop);
    }

    TaskState State() const { return outcome->state; }
    bool IsDone() const { return State() != TaskState::UnderWay; }
    bool HasValue() const { return State() == TaskState::Value; }
    // Raises an error when there is none.
    const T& Value() const {
        if (!HasValue()) throw Error("a task without a value was asked for it");
        return *outcome->value;
    }
    // Why there is no value, and a code where there is one.
    const std::string& Problem() const { return outcome->problem; }
    int Code() const { return outcome->code; }

    // Runs on the main thread once the task has ended, in whatever way.
    void Then(Continuation continuation) const {
        MainQueue::Post([task = *this, continuation = std::move(continuation)] {
            if (task.IsDone())
                continuation(task);
            else
                task.outcome->continuations.push_back(continuation);
        });
    }
    // A task whose value is made from this one's, on the main thread; convert returns an optional.
    template <class Convert> auto Map(Convert convert) const {
        using Result = typename std::invoke_result_t<Convert, const T&>::value_type;
        Task<Result> result([weak = std::weak_ptr(outcome)] { CancelIfAlive(weak); });
        Then([=](const Task& task) {
            if (task.HasValue())
                result.FinishWith([&] { return convert(task.Value()); });
            else
                result.End(task.State(), {}, task.Problem(), task.Code());
        });
        return result;
    }

    void Cancel() const {
        End(TaskState::Cancelled, {}, "cancelled");
        if (!IsDone() && outcome->stop) outcome->stop();
    }
    // Cancels it when this much of the real clock has passed.
    void CancelAfter(int64_t milliseconds) const {
        MainQueue::After(milliseconds, [weak = std::weak_ptr(outcome)] { CancelIfAlive(weak); });
    }

    // For who does the work. Any thread; the first end counts.
    void End(TaskState state, std::optional<T> value = {}, std::string problem = "", int code = 0) const {
        MainQueue::Post([=, outcome = outcome, value = std::move(value)]() mutable {
            if (outcome->state != TaskState::UnderWay) return;
            outcome->value = std::move(value);
            outcome->problem = std::move(problem);
            outcome->code = code;
            outcome->state = state;
            for (Continuation& continuation : std::exchange(outcome->continuations, {}))
                MainQueue::Post([continuation, task = Task(outcome)] { continuation(task); });
        });
    }
    // Ends with what the work returns, or with the error that it throws.
    template <class Work> void FinishWith(Work&& work) const {
        try {
            std::optional<T> value = work();
            TaskState state = value ? TaskState::Value : TaskState::NoValue;
            End(state, std::move(value));
        } catch (const NoValue& reason) {
            End(TaskState::NoValue, {}, reason.what(), reason.code);
        } catch (const std::exception& error) {
            End(TaskState::Failed, {}, error.what());
        }
    }

private:
    template <class> friend class Task;

    struct Outcome {
        std::atomic<TaskState> state = TaskState::UnderWay; // set last: other threads may read it
        std::optional<T> value;
        std::string problem;
        int code = 0;
        Action stop;
        std::vector<Continuation> continuations; // main thread only
    };

    explicit Task(std::shared_ptr<Outcome> outcome) : outcome(std::move(outcome)) {}
    static void CancelIfAlive(const std::weak_ptr<Outcome>& weak) {
        if (auto outcome = weak.lock()) Task(std::move(outcome)).Cancel();
    }

    std::shared_ptr<Outcome> outcome;
};
