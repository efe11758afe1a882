#include "engine/core/Log.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/assets/Template.h"
#include "engine/ui/canvas/TopMargin.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/ui/MVMessage.h"
#include "game/ui/widgets/MVInputfield.h"
#include "tests/Pictures.h"
#include "tests/game/GameTest.h"

class MessagePanelTest : public GameTest {
protected:
    MVMessage& hub = *MVMessage::instance;

    void Show(MVMessageInstance message) {
        message.SetForceMessage(true).EnqeueMVMessageInstance();
        Pass(0.2);
    }
    Object& Part(const std::string& path) const { return *hub.object->Find("MessageObj/Panel/" + path); }
    std::string Said(const char* label) const {
        return Part(label).IsActive() ? Part(label).Get<Text>()->GetText() : "-";
    }
    void Tap(const std::string& path) { Part(path).Get<Button>()->OnClick.Raise(); }
};

TEST_F(MessagePanelTest, TabsSwapTheirPlacesAndTheirTexts) {
    auto message = MVMessage::ShowMessage("A", "above{IMAGE}below")
                       .AddAdditionalHeader("b", "second", MessageIcons::WALLET, nullptr)
                       .AddAdditionalHeader("C", "third", MessageIcons::PARKING, nullptr);
    auto places = [&] {
        Vec3 x;
        for (int i = 0; i < 3; ++i)
            x[i] = Part("Tabs/Tab" + std::to_string(i) + "/Body").GetRect().AnchoredPosition().x;
        return x;
    };
    Show(message);
    EXPECT_EQ(Said("Text") + Said("SecondText"), "above\nbelow");
    Tap("Tabs/Tab2/Body");
    Frames(3);
    Tap("Tabs/Tab1/Body"); // before the first swap is over
    Pass(0.5);
    EXPECT_EQ(Said("Head/Headline") + Said("Text") + Said("SecondText"), "Bsecond-");
    EXPECT_EQ(places(), Vec3(250, 0, 140));

    Tap("Tabs/Tab0/Body");
    Show(message);
    Pass(0.5);
    EXPECT_EQ(places(), Vec3(0, 140, 250)) << "the next message starts anew";
}

TEST_F(MessagePanelTest, TheCameraStaysOnlyOnTheLastButton) {
    Show(MVMessage::ShowQuestion("", "")
             .AddButton("a", {}, ButtonStyle::NORMAL)
             .AddButton("b", {}, ButtonStyle::SCAN));
    Object* camera = Part("Buttons/Button1/Top").Find("CameraSign", true);
    ASSERT_TRUE(camera);
    Show(MVMessage::ShowQuestion("", "")
             .AddButton("a", {}, ButtonStyle::SCAN)
             .AddButton("b", {}, ButtonStyle::SMALL));
    EXPECT_FALSE(camera->IsActive());
}

TEST_F(MessagePanelTest, TheEnterKeyPressesTheAdvisedButton) {
    const std::pair<ButtonStyle, ButtonStyle> cases[] = {{ButtonStyle::NORMAL, ButtonStyle::HIGHLIGHT},
                                                         {ButtonStyle::SMALL, ButtonStyle::NORMAL}};
    for (auto& [first, second] : cases) {
        std::string pressed;
        Show(MVMessage::ShowQuestion("", "")
                 .AddButton(
                     "30", [&] { pressed += "first"; }, first)
                 .AddButton("Free", [&] { pressed += "second"; }, second));
        Pass(1);
        Input::PressKey(Key::Return);
        Input::ReleaseKey(Key::Return);
        Pass(1);
        EXPECT_EQ(pressed, "second");
    }
}

TEST_F(MessagePanelTest, WhatHasNoRoomOrFailsIsLoggedAndLeftOut) {
    ExpectError("what lies under a message");
    ExpectError("more pages");
    ExpectError("more buttons");
    int errors = 0;
    Log::OnMessage().Add(&hub, [&](const Log::Message& line) { errors += line.level >= Log::Level::Error; });
    AssetPtr<Template> card(Template::Parse(R"(<template><object name="Card" size="10 10"/></template>)"));
    auto message = MVMessage::ShowQuestion("", "");
    for (int i = 0; i < 4; ++i)
        message.AddButton("a", {}, ButtonStyle::NORMAL)
            .AddAdditionalHeader("", "", MessageIcons::WALLET, nullptr);
    Show(message.AddButtomBotton(card, [](Object&) { throw Error("no"); }).AddButtomBotton(card, {}));
    EXPECT_EQ(errors, 3);
    EXPECT_EQ(Part("Below").ChildCount(), 2);
    hub.HideMessageBackBttn();
    Pass(0.2);
    EXPECT_FALSE(MVMessage::IsShowingMessage());
    EXPECT_EQ(Part("Below").ChildCount(), 0);
    Log::OnMessage().Remove(&hub);
}

TEST_F(MessagePanelTest, OnlyAMessageThatAsksForItFiltersItsField) {
    auto typed = [&](const char* text) {
        hub.inputField->GetInputField().SetText(text);
        hub.inputField->OnInputFieldChange();
        return hub.inputField->GetInputField().GetText();
    };
    Show(MVMessage::ShowQuestion("", "").SetInputField("?", "", 20, MVMessage::OnInputFieldChange));
    EXPECT_EQ(typed("Ab#ç9!Ø"), "Ab9!Ø");
    Show(MVMessage::ShowQuestion("", "").SetInputField("?", "", 20, {}));
    EXPECT_EQ(typed("Молния"), "Молния");
}

TEST_F(MessagePanelTest, OnlyTheGoalThatIsReachedCanBeClaimed) {
    auto& achievements = *MVManagers::instance->mvAchievementManager;
    auto& achievement = *achievements.Achievements().at(0);
    achievements.SetPlayerAchievements(Make<PlayerAchievements>());
    achievements.AddToPlayerAchievement(achievement.AchievementId, 1000000);
    Show(MVMessage::ShowAchievement(achievement).SetYOffset(5).AddButton("claim", {}, ButtonStyle::NORMAL));
    for (auto [star, y] : {std::pair("Star1", 85), std::pair("Star0", 5)}) {
        Tap(std::string("Stars/StarRow/") + star);
        EXPECT_EQ(Part("Buttons").IsActive(), y == 5);
        EXPECT_EQ(Part("Rays").IsActive(), y == 5);
        EXPECT_EQ(Part("Rays").Parent()->GetRect().AnchoredPosition().y, y);
    }
}

TEST_F(MessagePanelTest, TheBarOfALostConnectionComesOnlyWhileItIsLost) {
    MVManagers::instance->SetEnabled(false); // its watch would take the issue back
    Object &bar = *hub.object->Find("Issue/Strip/IssueBar"),
           &sign = *hub.object->Find("Issue/Strip/IssueIcon");
    hub.ShowIssueBar();
    EXPECT_FALSE(bar.IsActive());
    Clock::SetTimeScale(0);
    hub.SetIssue(true);
    hub.SetIssueText(LocalizationManager::GetLozalizedString("issue_no_internet"));
    hub.ShowIssueBar();
    Pass(3);
    SavePicture("issue");
    EXPECT_TRUE(bar.IsActiveInScene());
    EXPECT_GT(TopMargin::Total(), 0);
    Pass(1);
    EXPECT_FALSE(bar.IsActive());
    EXPECT_GT(sign.transform.LocalScale().x, 0.8f);
    hub.ShowIssueBar();
    hub.SetIssue(false);
    Pass(0.6);
    EXPECT_FALSE(bar.IsActive() || sign.IsActive());
    EXPECT_EQ(TopMargin::Total(), 0);

    hub.SetIssue(true);
    Pass(0.1);
    hub.SetIssue(false);
    for (int frames = 0; frames < 40; ++frames) {
        Frames(1);
        ASSERT_EQ(TopMargin::Total(), 0) << "what was over before it was told moves no screen";
    }
}

TEST_F(MessagePanelTest, AllOfItStaysInSightWhenTheWindowShrinks) {
    Window::OpenOffscreen({750, 1800});
    Pass(0.1);
    AssetPtr<Template> card(Template::Parse(R"(<template><object name="Card" size="680 800"/></template>)"));
    Show(MVMessage::ShowMessage("", "").AddButtomBotton(card, {}));
    Window::OpenOffscreen();
    Frames(2);
    EXPECT_GT(Part("Below/Card").transform.PointToWorld({0, -400, 0}).y, 0);
}
