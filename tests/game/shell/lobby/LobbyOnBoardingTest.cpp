#include "game/shell/lobby/LobbyOnBoarding.h"
#include "engine/render/rig/DollyCart.h"
#include "game/backend/OnboardingRequests.h"
#include "game/data/MVCarHandler.h"
#include "game/race_org/MVOnboarding.h"
#include "game/ui/pages/SwipeController.h"
#include "tests/game/PlayerTest.h"

using State = MVOnboarding::OnboardingState;

// tests/flows/newcomer.txt plays the choice itself.
class LobbyOnBoardingTest : public PlayerTest {
protected:
    void OpenLobby() {
        Scenes::Load("MVLobby");
        Pass(3);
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
    ASSERT_TRUE(Object::FindAnywhere("Onboarding"));
    auto& swipes = *Object::FindAnywhere("Onboarding")->Get<SwipeController>();
    auto& cart = *Object::FindAnywhere("Cart")->Get<DollyCart>();
    struct {
        SwipeDirection direction;
        int car;
    } cases[] = {{SwipeDirection::LEFT, 2},  {SwipeDirection::RIGHT, 0}, {SwipeDirection::LEFT, 2},
                 {SwipeDirection::LEFT, 1},  {SwipeDirection::LEFT, 0},  {SwipeDirection::RIGHT, 1},
                 {SwipeDirection::RIGHT, 2}, {SwipeDirection::RIGHT, 0}};
    EXPECT_EQ(ShownCar(), LobbyOnBoarding::Overview);
    for (auto& [direction, car] : cases) {
        swipes.onSwipe.Raise(direction);
        Pass(0.3);
        EXPECT_EQ(ShownCar(), car);
        EXPECT_NEAR(cart.Position(), float(car) * 2, 0.001f);
    }
}

TEST_F(LobbyOnBoardingTest, WhoHasChosenIsNotAskedAgain) {
    SignIn();
    Backend().onboarding->SetOnboardingCar(1, {});
    Pass(1);
    Scenes::Load("MVSignUp"); // as after a restart, behind a cover
    Pass(6);
    EXPECT_EQ(Scenes::Current(), "MVLobby");
    EXPECT_FALSE(Object::FindAnywhere("WayToLobby"));
    EXPECT_EQ(MVOnboarding::GetCurrentState(), State::FIRSTRACE);
    EXPECT_EQ(MVCarHandler::playerCarlist.size(), 1u);
    EXPECT_FALSE(Object::FindAnywhere("Onboarding"));
    EXPECT_TRUE(Object::FindAnywhere("sprocket"));
}
