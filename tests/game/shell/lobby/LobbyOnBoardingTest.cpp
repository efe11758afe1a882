#include "game/shell/lobby/LobbyOnBoarding.h"
#include "engine/render/Camera.h"
#include "engine/render/rig/Director.h"
#include "engine/render/rig/DollyCart.h"
#include "engine/render/screen/Window.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/input/Pointer.h"
#include "engine/ui/widgets/Button.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/MVRace.h"
#include "game/race/DizivUzerController.h"
#include "game/ui/pages/SwipeController.h"
#include "tests/game/PlayerTest.h"

using State = MVOnboarding::OnboardingState;

// tests/flows/newcomer.txt plays the choice itself.
class LobbyOnBoardingTest : public PlayerTest {
protected:
    ~LobbyOnBoardingTest() override { DizivUzerController::ResetDizivuzerTracks(); }

    void OpenLobby() {
        Scenes::Load("MVLobby");
        Pass(3);
    }
    void Touch() {
        Input::Press(0, {10, 10});
        Frames(1);
        Input::Release(0);
        Pass(0.5);
    }
    static std::string RaceOnScreen() {
        return Scenes::Current() == "DizivUzer" ? DizivUzerController::currentRace->gsID() : "";
    }
    // The one that is looked at closely; -1 for none.
    static int ShownCar() {
        for (int i : {0, 1, 2})
            if (Object::FindAnywhere("View" + std::to_string(i))) return i;
        return LobbyOnBoarding::Overview;
    }
};

TEST_F(LobbyOnBoardingTest, SwipesGoAround) {
    SignIn();
    OpenLobby();
    auto& swipes = *Object::FindAnywhere("Lobby")->Get<SwipeController>();
    auto& cart = *Object::FindAnywhere("Cart")->Get<DollyCart>();
    struct {
        SwipeDirection direction;
        int car;
    } cases[] = {{SwipeDirection::LEFT, 2},  {SwipeDirection::RIGHT, 0}, {SwipeDirection::LEFT, 2},
                 {SwipeDirection::LEFT, 1},  {SwipeDirection::LEFT, 0},  {SwipeDirection::RIGHT, 1},
                 {SwipeDirection::RIGHT, 2}, {SwipeDirection::RIGHT, 0}};
    Pass(5);
    swipes.onSwipe.Raise(SwipeDirection::LEFT); // before the first touch
    Touch();
    EXPECT_EQ(ShownCar(), LobbyOnBoarding::Overview);
    for (auto& [direction, car] : cases) {
        swipes.onSwipe.Raise(direction);
        Pass(0.3);
        EXPECT_EQ(ShownCar(), car);
        EXPECT_NEAR(cart.Position(), float(car) * 2, 0.001f);
    }
}

TEST_F(LobbyOnBoardingTest, ACarAnswersWhereItIsSeen) {
    SignIn();
    OpenLobby();
    Pass(4);
    Touch();
    Pass(3);
    for (glm::ivec2 window : {glm::ivec2(750, 1334), glm::ivec2(400, 900), glm::ivec2(1600, 1000)}) {
        Window::OpenOffscreen(window);
        Frames(2);
        for (std::string number : {"0", "1", "2"}) {
            Vec3 car = Object::FindAnywhere("Place" + number)->transform.Position();
            // Its lights, its plate, and its roof at the back.
            for (Vec3 part : {Vec3(-0.4f, 0.8f, 1.7f), Vec3(0.4f, 0.8f, 1.7f), Vec3(0, 0.8f, 1.7f),
                              Vec3(0.6f, 1.2f, -1.2f)}) {
                Object* hit = Pointer::Find(Vec2(Camera::Main()->ToPixels(car + part)));
                auto* button = hit ? hit->GetInParents<Button>() : nullptr;
                EXPECT_EQ(button ? button->object->name : "nothing", "Car" + number)
                    << "at " << part.x << " in a window of " << window.x;
            }
        }
    }
}

TEST_F(LobbyOnBoardingTest, WhoHasChosenIsNotAskedAgain) {
    SignIn();
    Backend().onboarding->SetOnboardingCar(1, {}, {});
    Pass(1);
    Scenes::Load("MVSignUp"); // as after a restart, behind a cover
    Pass(6);
    EXPECT_EQ(RaceOnScreen(), "onboardingRace1");
    EXPECT_FALSE(Object::FindAnywhere("WayToLobby"));
    EXPECT_EQ(MVOnboarding::GetCurrentState(), State::FIRSTRACE);
    EXPECT_EQ(MVCarHandler::playerCarlist.size(), 1u);
    EXPECT_EQ(DizivUzerController::currentCar->carData->UniqueCarKey, "sprocket");
}

TEST_F(LobbyOnBoardingTest, ATouchDoesNotCutTheIntroShort) {
    SignIn();
    OpenLobby();
    Touch();
    EXPECT_TRUE(Object::FindAnywhere("Intro"));
    Pass(4);
    Touch();
    EXPECT_FALSE(Object::FindAnywhere("Intro"));
    Pass(1);
    EXPECT_GT(Director::Main()->blendTime, 0) << "only the intro cuts";
}

TEST_F(LobbyOnBoardingTest, ANewcomerDoesNotInheritTheRacesOfWhoPlayedBefore) {
    SignIn();
    MVOnboarding::SetCurrentState(State::SECONDRACE);
    Backend().races->onboardingRaceList.clear();
    MVOnboarding::CreateOnboardingRaces();
    Backend().account->SignOut();
    Pass(1);
    EXPECT_EQ(Backend().races->PlayerRaceList().at(0)->gsID(), "onboardingRace1");
}
