#include "engine/scene/Loop.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/threads/Background.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/physics/Physics.h"
#include "engine/render/rig/Director.h"
#include "engine/render/screen/Screen.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/assets/Assets.h"
#include "engine/scene/motion/Routines.h"
#include "engine/scene/motion/StepBlend.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/TopMargin.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/input/Pointer.h"
#include "engine/ui/layout/Layout.h"

static constexpr int MostStepsInFrame = 8;
static double stepsDue = 0; // with the share of the next one that has passed

static void TellOfNewSize() {
    std::pair size(Screen::Size(), TopMargin::Total());
    static std::pair known = size;
    if (std::exchange(known, size) == size) return;
    Lifecycle::TellAll(&Component::OnResized);
    Layout::RebuildAll();
}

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
    Lifecycle::RunStarts(); // what came up since may ask for cars
    Assets::wanted.Drain();
    Lifecycle::RunStarts(); // of these, or they would be drawn without their texts and their place
    Lifecycle::RunLateUpdates();
    AudioSource::RunAll();
    Layout::RebuildAll();
    TellOfNewSize();
    {
        StepBlend::Drawing drawing{float(stepsDue)};
        Screen::RunFrame();
    }
    Routines::RemoveEnded();
    Lifecycle::RunDestruction();
    Scenes::Swap();
    Preferences::Save();
}

void Loop::RunPhysics() {
    // A step costs (step length / time scale) of real time, also when both change on the way.
    stepsDue += double(Clock::UnscaledFrameTime()) * Clock::TimeScale() / Clock::StepLength();
    for (int steps = 0; stepsDue >= 1; ++steps) {
        if (steps == MostStepsInFrame) {
            stepsDue = 0;
            return;
        }
        --stepsDue;
        Clock::StepScope clock;
        StepBlend::Step blend;
        Input::Step input;
        Lifecycle::RunFixedSteps();
        Routines::RunStep();
        Physics::Step();
    }
}

void Loop::Quit() {
    Lifecycle::TellAll(&Component::OnQuit);
    MainQueue::Run(); // what they have sent still arrives
    Scenes::DestroyAll();
    Input::Clear();
    Pointer::Clear();
    AudioDevice::Close();
    Routines::Clear();
    Tweens::Clear();
    Preferences::Save();
    Files::FinishWriting();
    Assets::wanted.Clear();
    Background::End();
    stepsDue = 0;
}
