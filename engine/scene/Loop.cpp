#include "engine/scene/Loop.h"
#include "engine/animation/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/MainQueue.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/StepBlend.h"
#include "engine/scene/Tween.h"

static constexpr int MostStepsInFrame = 8;
static float untilNextStep = 0; // game time that no step has covered yet

void Loop::Frame(double realFrameTime) {
    Clock::BeginFrame(realFrameTime);
    MainQueue::Run();
    RunPhysics();
    Lifecycle::RunStarts();
    Lifecycle::RunUpdates();
    Routines::RunFrame();
    Tweens::Run();
    Animator::RunAll();
    Lifecycle::RunLateUpdates();
    { StepBlend::Drawing drawing(untilNextStep / Clock::StepLength()); }
    Routines::RunEndOfFrame();
    Lifecycle::RunDestruction();
    Scenes::Swap();
}

void Loop::RunPhysics() {
    untilNextStep += Clock::FrameTime();
    for (int steps = 0; untilNextStep >= Clock::StepLength(); ++steps) {
        if (steps == MostStepsInFrame) {
            untilNextStep = 0;
            return;
        }
        untilNextStep -= Clock::StepLength();
        Clock::StepScope clock;
        StepBlend::Step blend;
        Lifecycle::RunFixedSteps();
        Routines::RunStep();
    }
}

void Loop::Quit() {
    for (Object* root : std::vector(Lifecycle::Roots()))
        for (Component* component : root->GetAllInChildren<Component>())
            Log::Guarded("quit", [&] { component->OnQuit(); });
    Scenes::DestroyAll();
    Routines::Clear();
    Tweens::Clear();
    MainQueue::Clear();
}
