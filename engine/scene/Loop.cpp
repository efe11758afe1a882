#include "engine/scene/Loop.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include "engine/core/MainQueue.h"
#include "engine/files/Preferences.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "engine/render/rig/Director.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/StepBlend.h"
#include "engine/scene/Tween.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/input/Pointer.h"
#include "engine/ui/layout/Layout.h"

static constexpr int MostStepsInFrame = 8;
static float untilNextStep = 0; // game time that no step has covered yet

void Loop::Frame(double realFrameTime) {
    Background::WaitUntilIdle();
    Clock::BeginFrame(realFrameTime);
    Window::RunEvents();
    Input::BeginFrame();
    Pointer::RunAll();
    MainQueue::Run();
    RunPhysics();
    Lifecycle::RunStarts();
    Lifecycle::RunUpdates();
    Routines::RunFrame();
    Tweens::Run();
    Animator::RunAll();
    Director::RunAll();
    Lifecycle::RunLateUpdates();
    AudioSource::RunAll();
    Layout::RebuildAll();
    {
        StepBlend::Drawing drawing(untilNextStep / Clock::StepLength());
        Screen::RunFrame();
    }
    Routines::RunEndOfFrame();
    Lifecycle::RunDestruction();
    Scenes::Swap();
    Preferences::Save();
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
        Input::Step input;
        Lifecycle::RunFixedSteps();
        Routines::RunStep();
    }
}

void Loop::Quit() {
    Lifecycle::TellAll(&Component::OnQuit);
    Scenes::DestroyAll();
    Input::Clear();
    Pointer::Clear();
    AudioDevice::Close();
    Routines::Clear();
    Tweens::Clear();
    Preferences::Save();
    Background::End();
}
