#include "game/backend/account/SavedSignIn.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/data/races/MVOnboarding.h"
#include "game/shell/lobby/MVLobby.h"
#include "game/social/signin/ExsistingSocialPlayer.h"
#include "game/ui/MVMessage.h"
#include "game/ui/buttons/MVButton.h"
#include "tests/game/PlayerTest.h"

class SignInTest : public PlayerTest {
protected:
    // Presses again until somebody is signed in, as players do.
    void SignInBy(const std::function<void()>& attempt) {
        for (int tries = 0; tries < 5 && !Backend().IsGameSparksAuthenticated(); ++tries) {
            attempt();
            WaitUntil(Backend().IsGameSparksAuthenticated, 35);
        }
        WaitForPlayer();
    }
    void LinkFacebook() {
        bool isDone = false;
        Backend().signIn->FacebookConnect_bttn([&] { isDone = true; }, {});
        ASSERT_TRUE(WaitUntil([&] { return isDone; }));
    }
};

TEST_F(SignInTest, EveryRoadLeadsToThePlayerWhateverGoesWrongOnTheWay) {
    for (const char* trouble : {"throttle 0", "throttle 5", "lose 2", "lose 3 answers"}) {
        SCOPED_TRACE(trouble);
        auto signInBy = [&](const std::function<void()>& attempt) {
            Switches::Run(trouble);
            SignInBy(attempt);
            Switches::Run("throttle 0");
            Switches::Run("lose 0");
            Switches::Run("lose 0 answers");
        };
        auto& signIn = *Backend().signIn;
        auto onDevice = [&] { signIn.CreateUserFromDevice("", {}, {}, false); };

        signInBy(onDevice);
        std::string playerId = Player().player_id;
        LinkFacebook();
        bool hasPassword = false;
        Backend().account->SetRandomPassword([&] { hasPassword = true; }, {});
        ASSERT_TRUE(WaitUntil([&] { return hasPassword; }));
        Backend().playerLoad->UpdatePlayerDetails();
        ASSERT_TRUE(WaitUntil([] { return !SavedSignIn::SavedPassword().empty(); }));
        std::string name = SavedSignIn::SavedUsername(), password = SavedSignIn::SavedPassword();

        Backend().account->SignOut();
        EXPECT_FALSE(MVManagers::MyPlayer());
        signInBy(onDevice);
        EXPECT_EQ(Player().player_id, playerId);

        Backend().account->SignOut();
        signInBy([&] { signIn.SigninUserPass(name, password, {}, {}); });
        EXPECT_EQ(Player().player_id, playerId);

        Backend().account->SignOut();
        signInBy([&] { signIn.FacebookConnect(true, true, {}, {}, {}); });
        EXPECT_EQ(Player().player_id, playerId);
        EXPECT_EQ(SavedSignIn::LastSignIn(), SavedSignIn::SignInMethod::Facebook);

        bool isDeleted = false;
        Backend().account->DeletePlayer([&] { isDeleted = true; }, {});
        ASSERT_TRUE(WaitUntil([&] { return isDeleted; }));
        EXPECT_EQ(SavedSignIn::SavedUsername() + SavedSignIn::SavedPassword(), "");
    }
}

TEST_F(SignInTest, ALoginOfAnotherAccountAsksWhichToKeep) {
    SignIn("First");
    std::string first = Player().player_id;
    LinkFacebook();
    Backend().account->SignOut();
    services.backend.world.Player(first)["devices"] = Json::MakeList(); // now another device
    services.backend.world.Player(first)["onboarding_2"]["current_identifier"] = "DONE";
    SignIn("Second");
    EXPECT_TRUE(WaitUntil([&] { // its notifications come to this device now
        return services.backend.world.ReadPlayer(Player().player_id)["pushToken"] != Json("");
    }));
    auto achievements = MVManagers::instance->mvAchievementManager->playerAchievements;
    MVOnboarding::SetPlayerOnboardingTime(24);

    MVMessage::canShowPlayerMessages = true; // or the question waits
    Backend().signIn->FacebookConnect_bttn({}, {});
    ASSERT_TRUE(WaitUntil([&] { return !Messages().empty(); }));
    EXPECT_NE(Player().player_id, first); // nothing happens before the player chooses
    ASSERT_EQ(Messages().front().buttomButtons.size(), 2u);
    EXPECT_EQ(Messages().front().messageIcon, MessageIcons::FACEBOOK);
    Pass(0.5);
    auto cards = MVMessage::CanvasRT()->GetAllInChildren<ExsistingSocialPlayer>();
    cards.at(1)->Get<MVButton>()->OnAnimateUpCompleted.Raise();
    EXPECT_TRUE(Messages().empty());
    ASSERT_TRUE(WaitUntil([&] { return Player().player_id == first && Player().setFromGamesparks; }));
    EXPECT_NE(MVManagers::instance->mvAchievementManager->playerAchievements, achievements);
    EXPECT_EQ(MVOnboarding::PlayerOnboardingTime(), 0) << "or it gets a prize for another's race";
}

TEST_F(SignInTest, TheLastLoginGoesOnlyOnceThereIsAPassword) {
    SignIn();
    LinkFacebook();
    Backend().playerLoad->UpdatePlayerDetails();
    ASSERT_TRUE(WaitUntil([&] { return Player().authentications.size() == 1; }));

    int errors = 0, done = 0;
    auto disconnect = [&](ExternalAuthentication system) {
        Backend().account->SocialDisconnectWithPassword(system, [&] { ++done; }, [&] { ++errors; });
    };
    Switches::Run("refuse Anything");
    disconnect(ExternalAuthentication::FB);
    Pass(1);
    EXPECT_EQ(Requests("SocialDisconnectRequest"), 0); // it would have locked the player out
    EXPECT_EQ(errors, 1);
    std::string playerId = Player().player_id;
    services.backend.world.Player(playerId)["devices"] = Json::List{}; // as of whoever began by the login
    disconnect(ExternalAuthentication::FB);
    ASSERT_TRUE(WaitUntil([&] { return done == 1 && Player().authentications.empty(); }));
    EXPECT_TRUE(Player().private_password.starts_with("KSTW-"));
    EXPECT_EQ(Player().private_password.size(), 41u);
    disconnect(ExternalAuthentication::GY);
    EXPECT_EQ(errors, 2);

    Backend().account->SignOut();
    Backend().signIn->CreateUserFromDevice("Robin", {}, {}, false); // the own name
    WaitForPlayer();
    EXPECT_EQ(Player().player_id, playerId);
}

TEST_F(SignInTest, NamesAndRecoveryCodesAreJudgedBeforeSignIn) {
    std::vector<std::string> verdicts;
    auto judge = [&](const std::string& refusal) {
        if (!refusal.empty()) Switches::Run("refuse " + refusal);
        size_t before = verdicts.size();
        Backend().account->CheckPlayerDisplayname(
            "Robin", [&] { verdicts.push_back("accepted"); },
            [&](const std::string& error) { verdicts.push_back(error); });
        WaitUntil([&] { return verdicts.size() > before; });
    };
    for (const char* refusal : {"", "Profanity", "NotUnique", "Anything"}) judge(refusal);
    EXPECT_EQ(verdicts, (std::vector<std::string>{"accepted", "Profanity", "NotUnique", ""}));

    SignIn();
    std::string code = Switches::Run("recovery"), playerId = Player().player_id, problem;
    Backend().account->SignOut();
    services.backend.world.Player(playerId)["devices"] = Json::MakeList(); // now another device
    auto recover = [&] {
        Backend().account->CheckRecoveryKey(
            code,
            [&](const std::string& name, const std::string& password) {
                Backend().signIn->SigninUserPass(name, password, {}, {});
            },
            [&](const std::string& key) { problem = key; });
    };
    recover();
    WaitForPlayer();
    EXPECT_EQ(Player().player_id, playerId);
    recover();
    WaitUntil([&] { return !problem.empty(); });
    EXPECT_EQ(problem, "recovery_code_notfound"); // good for once

    Backend().account->SignOut();
    SignIn(); // by the own name
    EXPECT_EQ(Player().player_id, playerId);
}
