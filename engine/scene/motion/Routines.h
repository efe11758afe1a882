#pragma once
#include "engine/scene/motion/Routine.h"

class Component;

// Runs all timed sequences. Components start theirs through Component::Start; the app-wide ones start here.
class Routines {
public:
    static RoutineHandle Start(Routine routine);
    static void Stop(const RoutineHandle& routine);

    static RoutineHandle Start(Routine routine, Component& component);
    static void StopAll(Component& component);

    // Phases of a frame.
    static void RunFrame();
    static void RunStep();
    static void RemoveEnded();
    static void Clear();

private:
    friend class Routine::promise_type;
    static void Resume(RunningRoutine& running);
    static void RunThose(int wait);
};
