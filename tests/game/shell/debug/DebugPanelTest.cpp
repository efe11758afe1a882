#include "game/shell/debug/DebugPanel.h"
#include "engine/core/Device.h"
#include "engine/files/Files.h"
#include "engine/scene/assets/Assets.h"
#include "engine/scene/assets/Template.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextParser.h"
#include "engine/ui/widgets/InputField.h"
#include "game/data/races/MVOnboarding.h"
#include "game/shell/debug/AlphaText.h"
#include "game/shell/debug/DebugActions.h"
#include "game/shell/debug/DebugLogView.h"
#include "game/shell/debug/DebugServiceActions.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/visuals/stages/CaptureCarImages.h"
#include "tests/game/PlayerTest.h"

class DebugPanelTest : public PlayerTest {
protected:
    DebugPanelTest() {
        SignIn();
        Clock::SetTimeScale(1);
        Player().player_debug.can_open_debug = true;
    }

    bool OpensBySpace() {
        Input::PressKey(Key::Space);
        Input::ReleaseKey(Key::Space);
        Frames(2);
        return DebugPanel::IsOpen();
    }
    bool OpensByFingers(int count) {
        for (int finger = 0; finger < count; ++finger) Input::Press(finger, {300, 600 + 20 * finger});
        Frames(2);
        Input::CancelAll();
        Frames(2);
        return DebugPanel::IsOpen();
    }
    template <class T> static T& Part() { return *DebugPanel::instance->object->GetInChildren<T>(true); }
    static std::string Chunk(int number) {
        return Object::FindAnywhere("Log" + std::to_string(number))->Get<Text>()->GetText();
    }
};

TEST_F(DebugPanelTest, OpensOnlyWithTheRightOrInAPreviewAndNeverByATypedBlank) {
    Player().player_debug.can_open_debug = false;
    EXPECT_FALSE(OpensBySpace());
    EXPECT_FALSE(OpensByFingers(4));

    services.backend.isPreview = true;
    EXPECT_FALSE(OpensByFingers(3));
    InputField& field =
        *Assets::Load<Template>("ui/field")->Instantiate(MVMessage::CanvasRT()).Get<InputField>();
    field.Focus();
    EXPECT_FALSE(OpensBySpace());
    field.EndEdit();
    EXPECT_TRUE(OpensByFingers(4));
}

TEST_F(DebugPanelTest, TheGameStandsStillAndGoesOnAsItWouldHave) {
    Clock::SetTimeScale(1.5f);
    ASSERT_TRUE(OpensBySpace());
    EXPECT_EQ(Clock::TimeScale(), 0);
    DebugPanel::instance->OnCloseBug();
    EXPECT_EQ(Clock::TimeScale(), 1.5f);
    EXPECT_FALSE(OpensBySpace()); // too soon

    Pass(1);
    ASSERT_TRUE(OpensBySpace());
    Clock::SetTimeScale(0.5f); // by a scene that arrives behind it
    Frames(1);
    EXPECT_EQ(Clock::TimeScale(), 0);
    DebugPanel::instance->OnCloseBug();
    EXPECT_EQ(Clock::TimeScale(), 0.5f);
}

TEST_F(DebugPanelTest, TheLogIsFilteredCutIntoChunksAndShownAsItWasWritten) {
    ASSERT_TRUE(OpensBySpace());
    MVDebug::Log("a <color=red>name", MVLogType::GS);
    Frames(1);
    EXPECT_NE(PlainText(Chunk(1)).find("a <color=red>name"), std::string::npos);
    Part<DebugLogView>().ToggleLogTypes(MVLogType::GS);
    EXPECT_EQ(Chunk(1).find(" GS</b>"), std::string::npos);
    Part<DebugLogView>().ToggleLogNone();
    EXPECT_EQ(Chunk(1), "");
    Part<DebugLogView>().ToggleLogNone();
    EXPECT_EQ(MVDebug::currentLogs, 8191);

    Player().player_debug.can_open_debug = false; // keeps them off the console
    for (int line = 0; line < 500; ++line) MVDebug::Log(std::string(200, 'x'));
    Frames(1);
    for (int number = 1; number <= 4; ++number) EXPECT_NEAR(double(Chunk(number).size()), 15200, 200);
    EXPECT_EQ(Chunk(5), "");
}

TEST_F(DebugPanelTest, TheExportHoldsNothingToSignInWith) {
    ASSERT_TRUE(OpensBySpace());
    Part<DebugActions>().Bttn_ExportLog();
    EXPECT_NE(Device::Clipboard().find("Start up Kestrow"), std::string::npos);
    EXPECT_EQ(Device::Clipboard().find(Device::UniqueId()), std::string::npos);
}

TEST_F(DebugPanelTest, FreeingMemoryLetsGoOfTheCarsPictures) {
    auto picture = [&] {
        AssetPtr<Texture> found;
        CaptureCarImages::GetUnicarTexture("pebble", [&](auto& image) { found = image; });
        Pass(1);
        return found;
    };
    ASSERT_TRUE(OpensBySpace());
    AssetPtr<Texture> known = picture();
    ASSERT_EQ(picture(), known);
    Part<DebugActions>().Bttn_ClearUnloadedAssets();
    EXPECT_NE(picture(), known);
}

TEST_F(DebugPanelTest, DeletingLocalFilesAsksFirstAndSparesOtherFolders) {
    for (const char* name : {"top.dat", "cars/a.png", "ghosts/b.dat"}) Files::Write(name, "x");
    ASSERT_TRUE(OpensBySpace());
    Part<DebugActions>().Bttn_DeleteLocalFiles();
    EXPECT_FALSE(DebugPanel::IsOpen());
    EXPECT_TRUE(Files::Exists("top.dat"));
    Messages().at(0).buttons.at(0).buttonAction();
    EXPECT_FALSE(Files::Exists("top.dat"));
    EXPECT_FALSE(Files::Exists("cars/a.png"));
    EXPECT_TRUE(Files::Exists("ghosts/b.dat"));
}

TEST_F(DebugPanelTest, TestNotificationsFireASecondApart) {
    ASSERT_TRUE(OpensBySpace());
    Part<DebugServiceActions>().Bttn_CreateLocalNotification();
    auto& scheduled = services.notifications.notifications;
    ASSERT_EQ(scheduled.size(), 4u);
    EXPECT_EQ(scheduled[3].title, "Racing");
    EXPECT_EQ(scheduled[3].time, Clock::UtcEpoch() + 13000);
}

TEST_F(DebugPanelTest, TheBadgeMovesWithTheScene) {
    using enum MVOnboarding::OnboardingState;
    MVOnboarding::shouldOnboardPlayer = true;
    for (auto [scene, state, y] : {std::tuple(SCENES::MVLobby, CHOOSEACAR, 50),
                                   {SCENES::MVLobby, FIRSTRACE, 200},
                                   {SCENES::MVCarList, DONE, 135},
                                   {SCENES::MVRaces, DONE, 50}}) {
        MVOnboarding::SetCurrentState(state);
        MVSceneloader::instance->onSceneLoaded.Raise(scene);
        Pass(0.3);
        EXPECT_EQ(AlphaText::instance->object->Child(0).GetRect().AnchoredPosition(), Vec2(13, y));
    }
}
