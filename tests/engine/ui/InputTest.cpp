#include "engine/ui/input/Input.h"
#include "engine/render/screen/Window.h"
#include "tests/EngineTest.h"
#include <SDL.h>

// Counts the physics steps in which the key went down.
class KeySteps : public Component {
public:
    void OnFixedStep() override { count += Input::WentDown(Key::X); }
    int count = 0;
};
REGISTER_COMPONENT(KeySteps);

class InputTest : public EngineTest {};

TEST_F(InputTest, AKeyIsSeenByTheNextPhysicsStep) {
    auto& steps = Object::Create("steps").Add<KeySteps>();
    Frames(3);
    const std::tuple<double, float, int> cases[] = {{0.1, 1, 1},   // five steps in a frame
                                                    {0.003, 1, 1}, // seven frames a step
                                                    {0.02, 0, 0}}; // time stands still
    for (auto& [frameTime, timeScale, count] : cases) {
        steps.count = 0;
        Clock::SetTimeScale(timeScale);
        Input::PressKey(Key::X);
        Input::ReleaseKey(Key::X);
        Loop::Frame(frameTime);
        EXPECT_TRUE(Input::WentDown(Key::X));
        Clock::SetTimeScale(1);
        for (int i = 0; i < 20; ++i) Loop::Frame(frameTime);
        EXPECT_EQ(steps.count, count);
        EXPECT_FALSE(Input::IsHeld(Key::X));
    }
}

TEST_F(InputTest, OneScreenTakesTheBackKey) {
    Input::PressKey(Key::Escape);
    Frames(1);
    EXPECT_TRUE(Input::IsBackWanted());
    Input::UseBack();
    EXPECT_FALSE(Input::IsBackWanted());
    Frames(1);
    EXPECT_FALSE(Input::IsBackWanted());
}

TEST_F(InputTest, QuickTapsAreCounted) {
    for (double frameTime : {0.02, 0.4}) { // also when they wait for slow frames
        for (int tap = 0; tap < 2; ++tap) {
            Input::Press(0, {100, 100});
            Input::Release(0);
        }
        for (int taps : {1, 2}) {
            Loop::Frame(frameTime);
            ASSERT_TRUE(Input::FindTouch(0));
            EXPECT_EQ(Input::FindTouch(0)->tapCount, taps);
            Loop::Frame(frameTime);
        }
        Pass(0.5);
        EXPECT_FALSE(Input::FindTouch(0));
    }
    Input::Press(3, {600, 900});
    Frames(1);
    EXPECT_EQ(Input::FindTouch(3)->tapCount, 1);

    Window::OpenOffscreen({1920, 1080}); // its buttons are no wider apart
    Input::Press(4, {700, 900});
    Frames(1);
    EXPECT_EQ(Input::FindTouch(4)->tapCount, 1);
}

TEST_F(InputTest, NothingStaysPressedWhenTheFocusIsLost) {
    Input::Press(0, {100, 100});
    Input::PressKey(Key::Space);
    Frames(2);
    Window::OnEvent().Raise(
        SDL_Event{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}});
    Frames(1);
    EXPECT_EQ(Input::Touches().at(0).phase, Touch::Phase::Cancelled);
    EXPECT_FALSE(Input::IsHeld(Key::Space));
}
