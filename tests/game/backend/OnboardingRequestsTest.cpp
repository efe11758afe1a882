#include "game/backend/actions/OnboardingRequests.h"
#include "game/data/cars/MVCarHandler.h"
#include "tests/game/PlayerTest.h"

class OnboardingRequestsTest : public PlayerTest {
protected:
    using State = MVOnboarding::OnboardingState;

    OnboardingRequestsTest() { SignIn(); }

    static void Step() { MVOnboarding::AdvanceTheOnboarding(MVOnboarding::GetCurrentState()); }
    static void Reload() { Backend().playerLoad->UpdatePlayerDetails(); }
    Json StateAtBackend() {
        return services.backend.world.ReadPlayer(Player().player_id)["onboarding_2"]["current_identifier"];
    }
};

TEST_F(OnboardingRequestsTest, ALateRecordTakesNoStepBack) {
    Step();
    Pass(1);
    Reload();
    Step();
    EXPECT_FALSE(WaitUntil([] { return MVOnboarding::GetCurrentState() != State::FIRSTRACE; }, 1));

    Switches::Run("throttle 1");
    Step();
    Reload(); // overtakes it
    EXPECT_FALSE(WaitUntil([] { return MVOnboarding::GetCurrentState() != State::SECONDRACE; }, 2));
}

TEST_F(OnboardingRequestsTest, ALostStepIsToldAgainWithoutUndoingTheNext) {
    Switches::Run("lose 1");
    int told = 0;
    MVOnboarding::AdvanceTheOnboarding(State::STARTUP, [&] { ++told; });
    Step();
    ASSERT_TRUE(WaitUntil([&] { return told == 1; }));
    EXPECT_EQ(StateAtBackend(), Json("FIRSTRACE"));
}

TEST_F(OnboardingRequestsTest, AStepIsToldHoweverOftenItIsLost) {
    Switches::Run("lose 7 for set_onboarding_current_identifier");
    Step();
    EXPECT_TRUE(WaitUntil([&] { return StateAtBackend() == Json("CHOOSEACAR"); }, 90));
}

TEST_F(OnboardingRequestsTest, TheBackendHasTheLastWord) {
    Step();
    Pass(1);
    Switches::Run("refuse Nothing");
    Step();
    Pass(1);
    Reload();
    Pass(1);
    EXPECT_EQ(MVOnboarding::GetCurrentState(), State::CHOOSEACAR);

    Step();
    services.backend.onAnswer = [](auto&, Json& answer) { answer["scriptData"].Remove("onboarding_2"); };
    Reload();
    Pass(1);
    EXPECT_EQ(MVOnboarding::GetCurrentState(), State::STARTUP);
}

TEST_F(OnboardingRequestsTest, TheChoiceOfACarEndsWithTheListWhateverIsRefused) {
    size_t offered = 1;
    Switches::Run("refuse Nothing");
    Backend().onboarding->GetOnboardingCars([&](auto& cars) { offered = cars.size(); });
    Pass(1);
    EXPECT_EQ(offered, 0u);

    int told = 0, fetched = Requests("LogEventRequest_get_cars");
    for (const char* what : {"TheChoice", "TheList"}) Switches::Run(std::string("refuse ") + what);
    Backend().onboarding->SetOnboardingCar(1, {}, [&] { ++told; }); // there is none
    Pass(1.5);
    EXPECT_EQ(told, 0);
    Pass(1);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(Requests("LogEventRequest_get_cars"), fetched + 2);

    // Whoever chooses again, as the first answer was lost, goes on with the first car.
    for (int index : {1, 0}) {
        Backend().onboarding->SetOnboardingCar(index, [&] { ++told; }, {});
        Pass(2);
    }
    EXPECT_EQ(told, 3);
    EXPECT_EQ(MVCarHandler::playerCarlist.size(), 1u);
}

TEST_F(OnboardingRequestsTest, SkippingBringsACar) {
    std::optional<State> state;
    Backend().onboarding->SkipOnboarding([&] { state = MVOnboarding::GetCurrentState(); });
    Pass(1);
    EXPECT_EQ(state, State::DONE);
    EXPECT_EQ(MVCarHandler::playerCarlist.size(), 1u);
}
