#include "engine/core/time/Clock.h"
#include "engine/ui/widgets/InputField.h"
#include "game/backend/account/AccountRequests.h"
#include "game/backend/account/SignInRequests.h"
#include "game/social/MVSignin.h"
#include "services/Services.h"
#include "services/Switches.h"
#include "services/backend/BackendSdk.h"
#include "tests/game/GameTest.h"

namespace {

// The sign-up screen as players meet it; tests/flows/newcomer.txt plays the way of a new one.
class SignUpTest : public GameTest {
protected:
    SignUpTest() { StartAgain(); }

    bool WaitFor(const std::function<bool()>& condition, double seconds) {
        for (int frames = int(seconds * 60); frames > 0 && !condition(); --frames) Frames(1);
        return condition();
    }
    bool WaitForObject(const char* name, double seconds = 10) {
        return WaitFor([=] { return Object::FindAnywhere(name) != nullptr; }, seconds);
    }
    bool WaitForLobby(double seconds) {
        return WaitFor([] { return Scenes::Current() == "MVLobby"; }, seconds);
    }
    void MakeAccount(const std::string& name) {
        ASSERT_TRUE(WaitForObject("CreatePlayer"));
        MVManagers::Backend().signIn->CreateUserFromDevice(name, {}, {}, false);
    }
    void StartAgain() {
        Pass(2);
        Scenes::Load("MVSignUp");
        Frames(2);
    }
};

TEST_F(SignUpTest, WhoeverIsKnownDrivesOffWithoutATap) {
    MakeAccount("Robin");
    EXPECT_LT(Clock::TimeScale(), 0.1f);
    ASSERT_TRUE(WaitForLobby(5));
    Pass(1);
    EXPECT_EQ(Clock::TimeScale(), 1);
    StartAgain(); // the session is still there
    ASSERT_TRUE(WaitForLobby(5));
    Services::Backend().Reset();
    Services::Backend().Connect();
    StartAgain(); // the device is known
    EXPECT_TRUE(WaitForLobby(5));
}

TEST_F(SignUpTest, AnAccountWithoutANameIsAskedForOne) {
    MakeAccount("");
    ASSERT_TRUE(WaitForObject("Nickname"));
    EXPECT_EQ(Object::FindAnywhere("NicknameBack"), nullptr);
    EXPECT_FALSE(WaitForLobby(3));
}

TEST_F(SignUpTest, AnAccountThatHasAcceptedNothingIsAskedTo) {
    bool hasAccepted = false;
    services.backend.onAnswer = [&](const BackendRequest& request, Json& answer) {
        if (request.data["eventKey"] == Json("policies_accept") && !answer.Has("error")) hasAccepted = true;
        if (request.type == "AccountDetailsRequest" && !hasAccepted)
            answer["scriptData"]["policies"]["tos"]["version"] = -1;
    };
    MakeAccount("Robin");
    ASSERT_TRUE(WaitForObject("Policies"));
    EXPECT_FALSE(WaitForLobby(3));
    Switches::Run("refuse Broken");
    MVSignin::instance->Bttn_AcceptTerms();
    EXPECT_FALSE(WaitForLobby(3));
    EXPECT_NE(Object::FindAnywhere("Policies"), nullptr);
    MVSignin::instance->Bttn_AcceptTerms();
    EXPECT_TRUE(WaitForLobby(3));
    services.backend.onAnswer = nullptr;
}

TEST_F(SignUpTest, ALostAnswerToTheDeviceIsAskedForAgain) {
    Switches::Run("lose 2");
    EXPECT_TRUE(WaitForObject("CreatePlayer", 90));
}

TEST_F(SignUpTest, AnAccountWhoseAnswerWasLostIsFound) {
    ASSERT_TRUE(WaitForObject("CreatePlayer"));
    auto& screen = *MVSignin::instance;
    screen.Bttn_NewPlayer();
    screen.Bttn_AcceptTerms();
    auto* field = Object::FindAnywhere("Name")->Get<InputField>();
    field->SetText("Robin");
    field->OnChange.Raise();
    screen.Bttn_SetNickName();
    Pass(0.3);
    Switches::Run("lose 1 answers");
    EXPECT_TRUE(WaitForLobby(60));
}

TEST_F(SignUpTest, AfterASignOutThePlayerChooses) {
    MakeAccount("Robin");
    ASSERT_TRUE(WaitForLobby(5));
    MVManagers::Backend().account->SignOut();
    StartAgain();
    ASSERT_TRUE(WaitForObject("CreatePlayer"));
    EXPECT_FALSE(WaitForLobby(5));
    EXPECT_FALSE(MVGameSparksHandler::IsGameSparksAuthenticated());
}

}
