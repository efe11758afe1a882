#include "game/backend/account/KillSwitch.h"
#include "engine/core/Device.h"
#include "engine/scene/Scenes.h"
#include "tests/game/PlayerTest.h"

class KillSwitchTest : public PlayerTest {
protected:
    ~KillSwitchTest() override { MVManagers::shouldReconnect = true; }

    KillSwitch& Switch() { return *Backend().killSwitch; }
};

TEST_F(KillSwitchTest, EachVerdictLeadsWhereItShould) {
    struct {
        const char* verdict;
        KillSwitchState state;
        bool isOver;
        const char* reason;
    } cases[] = {
        {"uptodate", KillSwitchState::UPTODATE, false, ""},
        {"unknown", KillSwitchState::RECHECKLATER, false, ""},
        {"outdated", KillSwitchState::OUTDATED, false, ""},
        {"kill", KillSwitchState::KILL, true, ""},
        {"unavailable Maintenance", KillSwitchState::UNAVAILABLE, true, "Maintenance"},
        {"lockout Closed", KillSwitchState::LOCKOUT, true, "Closed"},
    };
    SignIn();
    for (auto& expected : cases) {
        SCOPED_TRACE(expected.verdict);
        MVManagers::shouldReconnect = true;
        ASSERT_TRUE(WaitUntil([] { return Backend().IsOnlineAndConnected(); }, 3));
        Switches::Run(std::string("version ") + expected.verdict);
        Pass(0.5);
        EXPECT_EQ(Switch().killswitchOutdated, expected.state);
        EXPECT_EQ(Switch().killswitchString, expected.reason);
        EXPECT_EQ(MVManagers::shouldReconnect, !expected.isOver);
        EXPECT_EQ(services.backend.IsAvailable(), !expected.isOver);
    }
}

TEST_F(KillSwitchTest, AnOutdatedGameAsksOnceAndGoesOn) {
    Switches::Run("version outdated");
    Switch().CheckKillSwitchVersion();
    ASSERT_TRUE(WaitUntil([&] { return !Messages().empty(); }, 2));
    SignIn();
    Switches::Run("version outdated");
    Pass(1);
    EXPECT_EQ(Messages().size(), 1u);
    EXPECT_TRUE(Switch().KillSwitchActive());
    std::string opened;
    Device::OnLinkOpened().Replace([&](const std::string& link) { opened = link; });
    Switch().currentKillSwitch->update_link_android = "https://store.example/kestrow";
    Messages().front().buttons.front().buttonAction();
    EXPECT_EQ(opened, "https://store.example/kestrow");
    Device::OnLinkOpened().RemoveAll();
}

TEST_F(KillSwitchTest, ABannedPlayerIsStopped) {
    SignIn();
    Switches::Run("ban on Cheating");
    Pass(1);
    EXPECT_EQ(Switch().killswitchOutdated, KillSwitchState::BANNED);
    EXPECT_EQ(KillSwitch::playerBanned->reason, "Cheating");
    EXPECT_EQ(KillSwitch::playerBanned->displayName, "Robin");
    EXPECT_FALSE(services.backend.IsAvailable());
}
