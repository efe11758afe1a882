#include "engine/core/Device.h"
#include "engine/ui/text/Text.h"
#include "game/core/localization/LocalizationManager.h"
#include "tests/game/GameTest.h"

class MVManagersTest : public GameTest {
protected:
    MVManagersTest() {
        MVManagers::instance->onReconnect.Add([this] { ++reconnected; });
    }
    ~MVManagersTest() override { SetOffline(false); }

    void SetOffline(bool isOffline) {
        services.SetOffline(isOffline);
        Device::SetReachability(isOffline ? Device::Network::None : Device::Network::Local);
    }
    void SignIn() {
        services.backend.Connect();
        Pass(1);
        services.backend.Send(BackendRequest("DeviceAuthenticationRequest"), {});
        Pass(3);
        ASSERT_TRUE(MVManagers::instance->mvGameSparksHandler->IsOnlineAndConnected());
    }
    static bool IsIssueShown() { return Object::FindAnywhere("IssueIcon") != nullptr; }

    int reconnected = 0;
};

TEST_F(MVManagersTest, ALostConnectionIsShownAndTakenUpAgain) {
    SignIn();
    for (int loss = 1; loss <= 2; ++loss) {
        SetOffline(true);
        Pass(2);
        EXPECT_TRUE(IsIssueShown());
        const Object& text = *Object::FindAnywhere("Message")->Find("Issue/Strip/IssueBar");
        EXPECT_EQ(text.Get<Text>()->GetText(), LocalizationManager::GetLozalizedString("issue_no_internet"));
        SetOffline(false);
        Pass(2);
        EXPECT_FALSE(IsIssueShown());
        Pass(10);
        EXPECT_EQ(reconnected, loss);
    }
}

TEST_F(MVManagersTest, TheFirstConnectionIsNoReconnection) {
    SetOffline(true);
    Pass(2);
    EXPECT_TRUE(IsIssueShown());
    SetOffline(false);
    Pass(5);
    EXPECT_FALSE(IsIssueShown());
    EXPECT_TRUE(services.backend.IsAvailable());
    EXPECT_EQ(reconnected, 0);
}

TEST_F(MVManagersTest, ASecondHubLeavesTheFirstAlone) {
    auto unicars = MVManagers::instance->mvUnicarManager;
    Ref<Object> second = &Place(R"(<template><object name="second"><MVManagers/></object></template>)");
    Frames(1);
    EXPECT_FALSE(second);
    EXPECT_EQ(MVManagers::instance->mvUnicarManager, unicars);
}
