#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/PlayerRegistration.h"
#include "game/backend/ProgressionRequests.h"
#include "game/shell/MVSceneloader.h"
#include "game/social/MVSignin.h"
#include "game/social/PushNotificationManager.h"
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

TEST_F(ConnectionTest, NobodyIsToldWhatConcernsAPlayerWhoHasSignedOut) {
    SignIn();
    services.backend.Change([](Call& call) { call.player["greens"] = 1000; });
    int told = 0;
    Backend().progression->RechargeScannerSlots([&] { ++told; }, [&] { ++told; });
    Backend().account->SignOut();
    Pass(1);
    EXPECT_EQ(told, 0);
    EXPECT_EQ(MVManagers::MyPlayer(), nullptr);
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
    double ahead = (Backend().GetCurrentTime() - DateTime::UtcNow()).TotalMinutes();
    EXPECT_NEAR(ahead, 90, 0.1);
    Switches::Run("time off");
    Backend().playerLoad->UpdatePlayerDetails();
    Pass(1);
    EXPECT_EQ(Backend().GetCurrentTime(), DateTime::UtcNow());
}

// Searches all that the game says and keeps, apart from the file that is made for secrets.
TEST_F(ConnectionTest, SecretsAreToldToNobody) {
    std::string said;
    Entity listener;
    Log::OnMessage().Add(&listener, [&](const Log::Message& message) { said += message.text + "\n"; });
    MVDebug::currentLogs = 0xFFFF;
    services.backend.tracesMessages = true;
    SignIn();
    Switches::Run("debug on");
    Pass(1);
    bool isDone = false;
    services.games.Configure(true);
    services.games.SignIn(true, {});
    Pass(0.1);
    Backend().signIn->FacebookConnect(false, true, {}, {});
    Backend().signIn->ConnectGooglePlay(false, true, true, [&] { isDone = true; }, {});
    ASSERT_TRUE(WaitUntil([&] { return isDone; }));
    Backend().account->SetRandomPassword([] { Backend().playerLoad->UpdatePlayerDetails(); });
    ASSERT_TRUE(WaitUntil([] { return !Player().private_password.empty(); }));
    std::string code = Switches::Run("recovery"), password = MVSignin::SavedPassword();
    Backend().account->CheckRecoveryKey(code, {}, {});
    Backend().signIn->SigninUserPass(MVSignin::SavedUsername(), password, {}, {});
    Switches::Run("refuse password " + password);
    Backend().playerLoad->UpdatePlayerDetails();
    Pass(12);

    std::string kept = MVDebug::LogStringsToJSON(0xFFFF);
    for (const std::string& file : Files::List("", "*", Files::Depth::Nested))
        kept += *Files::ReadBytes(file);
    EXPECT_NE(said.find("GooglePlayConnectRequest"), std::string::npos);
    EXPECT_EQ(Requests("PushRegistrationRequest"), 1);
    for (const std::string& secret : {password, code, services.social.CachedToken()->text,
                                      MVManagers::instance->PushNotificationManager->PushToken()}) {
        ASSERT_GT(secret.size(), 10u);
        EXPECT_EQ(said.find(secret), std::string::npos);
        EXPECT_EQ(kept.find(secret), std::string::npos);
    }
    MVDebug::currentLogs = MVDebug::defaultLog;
}
