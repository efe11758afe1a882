#include "engine/scene/motion/Routines.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"

enum class Wait { Frame, GameTime, RealTime, Condition, Child, Step };

class RunningRoutine : public Entity {
public:
    ~RunningRoutine() override { coroutine.destroy(); }
    void End() { MarkDead(UINT32_MAX); }
    bool HasEnded() const { return !IsAlive(GetIdentity()); }
    bool IsDue() const;

    Routine::Coroutine coroutine;
    const Component* component = nullptr;
    Identity owner; // the component's

    Wait wait = Wait::Frame;
    int64_t earliestFrame = 0;
    double time = 0;
    std::function<bool()> condition;
    Ref<RunningRoutine> child, waiter;
};

namespace {

std::vector<std::unique_ptr<RunningRoutine>> routines;

}

bool RunningRoutine::IsDue() const {
    if (Clock::FrameCount() < earliestFrame) return false;
    switch (wait) {
    case Wait::GameTime:
        return Clock::Time() >= time;
    case Wait::RealTime:
        return Clock::RealSeconds() >= time;
    case Wait::Condition:
        return condition();
    case Wait::Child:
        return !child;
    default:
        return true;
    }
}

RoutineHandle::RoutineHandle(RunningRoutine* routine) : routine(routine) {}

using Promise = Routine::promise_type;

std::string_view Promise::Name() const {
    std::string_view name = place.function_name(); // "Routine Class::Name(int)"
    name = name.substr(0, name.find('('));
    return name.substr(name.find_last_of(": ") + 1);
}

static Promise::Waiting WaitFor(Promise& promise, Wait wait, double time = 0) {
    promise.runner->wait = wait;
    promise.runner->time = time;
    promise.runner->earliestFrame = Clock::FrameCount() + 1;
    return {false};
}

Promise::Waiting Promise::await_transform(NextFrame) { return WaitFor(*this, Wait::Frame); }
Promise::Waiting Promise::await_transform(Seconds time) {
    return WaitFor(*this, Wait::GameTime, Clock::Time() + time.seconds);
}
Promise::Waiting Promise::await_transform(RealSeconds time) {
    return WaitFor(*this, Wait::RealTime, Clock::RealSeconds() + time.seconds);
}
Promise::Waiting Promise::await_transform(NextStep) {
    auto waiting = WaitFor(*this, Wait::Step);
    runner->earliestFrame = 0;
    return waiting;
}

Promise::Waiting Promise::await_transform(Until until) {
    if (until.condition()) return {true};
    runner->condition = std::move(until.condition);
    return WaitFor(*this, Wait::Condition);
}

Promise::Waiting Promise::await_transform(Routine routine) {
    RunningRoutine& parent = *runner;
    auto started = parent.component
                       ? Routines::Start(std::move(routine), const_cast<Component&>(*parent.component))
                       : Routines::Start(std::move(routine));
    return await_transform(started);
}

Promise::Waiting Promise::await_transform(RoutineHandle routine) {
    if (!routine.IsRunning()) return {true};
    runner->child = routine.Running();
    routine.Running()->waiter = runner;
    return WaitFor(*this, Wait::Child);
}

static RunningRoutine& Add(Routine routine) {
    auto running = std::make_unique<RunningRoutine>();
    running->coroutine = routine.Release();
    running->coroutine.promise().runner = running.get();
    return *routines.emplace_back(std::move(running));
}

RoutineHandle Routines::Start(Routine routine) {
    RunningRoutine& running = Add(std::move(routine));
    Resume(running);
    return RoutineHandle(running.HasEnded() ? nullptr : &running);
}

RoutineHandle Routines::Start(Routine routine, Component& component) {
    if (!component.object->IsActiveInScene()) {
        Log::Warning("a sequence was started on the inactive object " + component.object->name);
        return {};
    }
    RunningRoutine& running = Add(std::move(routine));
    component.hasSequences = true;
    running.component = &component;
    running.owner = component.GetIdentity();
    Resume(running);
    return RoutineHandle(running.HasEnded() ? nullptr : &running);
}

void Routines::Resume(RunningRoutine& running) {
    running.coroutine.resume();
    if (!running.coroutine.done()) return;
    running.End();
    Routine::promise_type& promise = running.coroutine.promise();
    if (promise.error)
        Log::Guarded(std::string(promise.Name()).c_str(), [&] { std::rethrow_exception(promise.error); });
    if (running.waiter) Resume(*running.waiter);
}

void Routines::Stop(const RoutineHandle& routine) {
    if (routine.IsRunning()) routine.Running()->End();
}

void Routines::StopAll(Component& component) {
    if (!std::exchange(component.hasSequences, false)) return;
    for (auto& running : routines)
        if (running->component == &component) running->End();
}

void Routines::RunThose(int wait) {
    size_t count = routines.size(); // what starts now has run its first step already
    for (size_t i = 0; i < count; ++i) {
        RunningRoutine& running = *routines[i];
        bool isWanted = wait < 0 ? running.wait < Wait::Step : running.wait == Wait(wait);
        if (!isWanted || running.HasEnded()) continue;
        if (running.component && !Entity::IsAlive(running.owner)) {
            running.End();
            continue;
        }
        bool isDue = false;
        if (!Log::Guarded("a sequence's condition", [&] { isDue = running.IsDue(); })) running.End();
        if (isDue) Resume(running);
    }
}

void Routines::RunFrame() { RunThose(-1); }
void Routines::RunStep() { RunThose(int(Wait::Step)); }

void Routines::RemoveEnded() {
    std::erase_if(routines, [](auto& running) { return running->HasEnded(); });
}

void Routines::Clear() { routines.clear(); }
