#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/account/PlayerRegistration.h"
#include "game/backend/actions/CarRequests.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/social/MVSignin.h"
#include "game/ui/loading/MVSceneloader.h"
#include "tests/game/PlayerTest.h"

class ConnectionTest : public PlayerTest {};

TEST_F(ConnectionTest, FourTimeOutsInARowRenewTheConnection) {
    SignIn();
    for (int timeOuts : {3, 5}) {
        Switches::Run("lose " + std::to_string(timeOuts));
        Backend().CheckConnection(); // the watchdog goes on with it
        Pass(1.5);
        EXPECT_TRUE(Backend().HasTimeouts());
        bool wasRenewed = WaitUntil([this] { return !services.backend.IsAvailable(); }, 10);
        EXPECT_EQ(wasRenewed, timeOuts == 5);
        Pass(2);
        EXPECT_TRUE(Backend().IsOnlineAndConnected());
        EXPECT_FALSE(Backend().HasTimeouts());
    }
}

TEST_F(ConnectionTest, ARefusedLoadOfThePlayerIsMadeUpFor) {
    SignIn();
    Pass(10);
    Switches::Run("refuse InvalidRequest");
    Switches::Run("grant tools 7");
    int tools = MVManagers::MyPlayer()->tools;
    Pass(1);
    ASSERT_EQ(MVManagers::MyPlayer()->tools, tools);
    Pass(61);
    EXPECT_EQ(MVManagers::MyPlayer()->tools, tools + 7);
}

TEST_F(ConnectionTest, NobodyIsToldWhatConcernsAPlayerWhoHasSignedOut) {
    for (std::string answers : {"0", "1"}) {
        SignIn();
        services.backend.Change([](Call& call) { call.player["greens"] = 1000; });
        Switches::Run("lose " + answers + " answers for recharge_scanner");
        int told = 0;
        Backend().progression->RechargeScannerSlots([&] { ++told; }, [&] { ++told; });
        Backend().account->SignOut();
        Pass(20);
        EXPECT_EQ(told, 0);
        EXPECT_EQ(MVManagers::MyPlayer(), nullptr);
    }
}

TEST_F(ConnectionTest, WhatIsAskedForComesOnceAndLateWhenTheConnectionWasAway) {
    SignIn();
    Switches::Run("grant greens 5000");
    Pass(1);
    for (bool asksAgain : {false, true}) {
        int slots = Player().slots, done = 0, lost = 0;
        auto buy = [&] {
            Backend().cars->BuyGarageSlots(
                1, [&] { ++done; }, {}, [&](const BackendAnswer& answer) { lost += answer.IsLost(); });
        };
        Switches::Run("lose 1 answers for buy_slots");
        buy();
        Pass(5);
        Switches::Run("offline");
        Pass(11);
        EXPECT_EQ(lost, 0);
        Pass(2);
        EXPECT_EQ(lost, 1) << "nobody waits longer than 17 s";
        Switches::Run("online");
        ASSERT_TRUE(WaitUntil([] { return Backend().IsOnlineAndConnected(); }, 3));
        if (asksAgain) buy();
        Pass(4);
        EXPECT_EQ(done, 1);
        EXPECT_EQ(lost, 1);
        EXPECT_EQ(Player().slots, slots + 1);
        EXPECT_EQ(services.backend.world.ReadPlayer(Player().player_id)["slots"], Json(slots + 1));
    }
}

TEST_F(ConnectionTest, AnAnswerThatALoadHasOvertakenIsNotCountedTwice) {
    SignIn();
    Switches::Run("delay 3000 for edit_player_details");
    Backend().registration->UpdatePlayerDisplayname("Renamed", false, false, {}, {});
    Pass(1);
    Backend().playerLoad->UpdatePlayerDetails();
    Pass(1);
    int loads = Requests("AccountDetailsRequest");
    Pass(2);
    EXPECT_EQ(Requests("AccountDetailsRequest"), loads + 1) << "which tells what holds";
}

TEST_F(ConnectionTest, WhatTheBackendIsTooBusyForIsSentAgain) {
    SignIn();
    Pass(10);
    int sent = Requests("LogEventRequest_add_game_version"), answers = 0, errors = 0;
    auto send = [&] {
        Backend().Send({.request = BackendEvents::add_game_version(7),
                        .operation = "AddGameVersion",
                        .onSuccess = [&](auto&) { ++answers; },
                        .onError = [&](auto&) { ++errors; }});
    };
    Switches::Run("throttle 2");
    send();
    Pass(0.5);
    EXPECT_EQ(Requests("LogEventRequest_add_game_version"), sent + 1);
    Pass(2);
    EXPECT_EQ(Requests("LogEventRequest_add_game_version"), sent + 3);
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(errors, 0);
    Pass(8);
    EXPECT_EQ(Requests("LogEventRequest_log_throttled"), 2);
}

TEST_F(ConnectionTest, WhatWasSetLastHoldsWhenAnOlderWishWasLostOrIsLate) {
    SignIn();
    Backend().onboarding->SkipOnboarding({});
    ASSERT_TRUE(WaitUntil([] { return !MVCarHandler::playerCarlist.empty(); }));
    const std::pair<const char*, float> cases[] = {{"lose 1 for set_car_nickname", 0.5f},
                                                   {"throttle 1", 0.5f},
                                                   {"delay 3000 for set_car_nickname", 0.5f},
                                                   {"delay 9000 for set_car_nickname", 10}};
    for (auto& [trouble, seconds] : cases) {
        SCOPED_TRACE(trouble);
        int failures = 0;
        auto rename = [&](const char* name) {
            Backend().cars->SetCarNickname(MVCarHandler::playerCarlist.front(), name, {},
                                           [&](auto&) { ++failures; });
            Pass(seconds);
        };
        Switches::Run(trouble);
        rename("Zippy");
        Switches::Run("delay 0 for set_car_nickname");
        rename("Zappy");
        Pass(12);
        const Json& account = services.backend.world.ReadPlayer(Player().player_id);
        EXPECT_EQ(account["cars"][0]["nickname"], Json("Zappy"));
        EXPECT_EQ(MVCarHandler::playerCarlist.front()->carData->nickname, "Zappy");
        EXPECT_EQ(failures, 0);
    }
}

TEST_F(ConnectionTest, ARequestNeverReachesTheNextPlayersAccount) {
    SignIn("First");
    services.backend.world.Player(Player().player_id)["devices"] = Json::MakeList();
    Switches::Run("throttle 1");
    Backend().registration->UpdatePlayerDisplayname("Renamed", true, false, {}, {});
    Frames(3);
    Backend().account->SignOut();
    SignIn("Second");
    Pass(5);
    EXPECT_EQ(services.backend.world.ReadPlayer(Player().player_id)["displayName"], Json("Second"));
}

TEST_F(ConnectionTest, AfterManyVainAttemptsThePlayerIsToldAtTheSignUp) {
    SignIn();
    Pass(2);
    Switches::Run("reconnects off");
    services.backend.Disconnect();
    Pass(18);
    EXPECT_TRUE(Messages().empty());
    Pass(5);
    ASSERT_EQ(Messages().size(), 1u);
    EXPECT_EQ(Messages().front().messageKey, "not_connected");
    Pass(30);
    EXPECT_EQ(Messages().size(), 1u);
    Switches::Run("reconnects on");
    Pass(5);
    EXPECT_TRUE(Messages().empty());
    EXPECT_TRUE(Backend().IsOnlineAndConnected());
}

TEST_F(ConnectionTest, TimesAreTheBackends) {
    Switches::Run("clock 90");
    SignIn();
    auto ahead = [] { return (Backend().GetCurrentTime() - DateTime::UtcNow()).TotalMinutes(); };
    EXPECT_NEAR(ahead(), 90, 0.1);
    Switches::Run("clock 300"); // as after a sleep, in which the game's clock stands still
    Pass(3);
    EXPECT_NEAR(ahead(), 390, 0.1);
    Switches::Run("time off");
    Backend().playerLoad->UpdatePlayerDetails();
    Pass(1);
    EXPECT_EQ(Backend().GetCurrentTime(), DateTime::UtcNow());
}

TEST_F(ConnectionTest, QuestionsBeforeSignInOutliveAChangeOfPlayer) {
    SignIn();
    int accepted = 0;
    Switches::Run("throttle 1");
    Backend().account->CheckPlayerDisplayname("Unheard", [&] { ++accepted; }, {});
    Frames(2);
    Backend().account->SignOut();
    Pass(2);
    EXPECT_EQ(accepted, 1);

    int loads = Requests("AccountDetailsRequest");
    Switches::Run("lose 2 for RegistrationRequest");
    Backend().account->CheckRecoveryKey("ABCD", {}, {});
    Pass(20);
    EXPECT_EQ(Requests("AccountDetailsRequest"), loads) << "of nobody";
}

TEST_F(ConnectionTest, EventsTellTheVersionAndThenTheirAttributesInOrder) {
    Json data = BackendEvents::add_car_2("AB 1", "dk", "Lumora", 87, "Pip", 87, {}, "black").data;
    std::string keys;
    for (auto& [key, value] : data.Members()) keys += key + " ";
    EXPECT_EQ(keys, "appver appvermajor appverminor appverpatch eventKey plate state brand brand_c model "
                    "model_c color_name ");
    EXPECT_EQ(BackendEvents::set_car_favorite("car", true).data["is_favorite"], Json(1));
}
