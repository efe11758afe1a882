#include "engine/core/math/Random.h"
#include "engine/render/screen/Screen.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/InputField.h"
#include "game/data/cars/CarData.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/shell/lobby/MVLobby.h"
#include "game/ui/Cover.h"
#include "game/ui/MVMessage.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/widgets/MVInputfield.h"
#include "tests/game/GameTest.h"

class MessageTest : public GameTest {
protected:
    MessageTest() { MVMessage::canShowPlayerMessages = true; }

    MVMessage& hub = *MVMessage::instance;

    MVMessageInstance Message(const std::string& name) {
        return MVMessage::ShowMessage(name, "text").AddFunctionToBackBttn([this, name] { closed += name; });
    }
    std::string Shown() const {
        return MVMessage::IsShowingMessage() ? Part("Head/Headline").Get<Text>()->GetText() : "";
    }
    Object& Part(const std::string& name) const { return *hub.object->Find("MessageObj/Panel/" + name); }
    void Click(const std::string& button) { Part(button).Get<MVButton>()->OnAnimateUpCompleted.Raise(); }
    void Close() {
        Pass(0.2);
        hub.HideMessageBackBttn();
        Pass(0.2);
    }

    std::string closed; // by their back buttons
};

TEST_F(MessageTest, ComeOneAfterTheOther) {
    Message("A").EnqeueMVMessageInstance();
    EXPECT_EQ(Shown(), "A") << "shown within the call";
    Message("B").EnqeueMVMessageInstance();
    Pass(1);
    EXPECT_EQ(Shown(), "A");
    Close();
    EXPECT_EQ(Shown(), "B");
    Close();
    EXPECT_EQ(Shown(), "");
    EXPECT_EQ(closed, "AB");
}

TEST_F(MessageTest, ASecondTapDoesNotAnswerWhatTheFirstHasBrought) {
    std::string answer;
    auto ask = [&] {
        answer = "";
        MVMessage::ShowQuestion("Q", "")
            .AddButton(
                "yes", [&] { answer = "yes"; }, ButtonStyle::NORMAL)
            .EnqeueMVMessageInstance();
    };
    ask();
    Pass(0.25);
    Vec2 place(Part("Buttons/Button0").transform.Position());
    auto tap = [&](double seconds, double pause = 0.1) {
        Input::Press(0, place);
        Pass(seconds);
        Input::Release(0);
        Pass(pause); // buttons act after 0.1
    };
    Close();
    for (double first : {0.05, 0.3})
        for (double second : {0.05, 0.3}) {
            tap(first);
            ask();
            Pass(0.4 - first); // half a second after the first one
            tap(second);
            Pass(0.1);
            EXPECT_EQ(answer, "") << first << " " << second;
            Pass(0.35);
            tap(second);
            Pass(0.2);
            EXPECT_EQ(answer, "yes") << "no button stays dead for a quick player";
            Pass(1);
        }

    const Vec2 middle = place, wandering(float(Screen::Width()) / 20, float(Screen::Width()) / 20);
    for (double held : {0.05, 0.2, 0.35})
        for (double pause : {0.1, 0.25, 0.4}) {
            tap(0.05);
            ask();
            for (int i = 0; i < 20; ++i) {
                place = i % 2 ? middle + wandering : middle - wandering;
                tap(held, pause);
            }
            EXPECT_EQ(answer, "") << "tapped on for " << held << " every " << held + pause;
            Pass(0.5);
            tap(0.05);
            Pass(0.2);
            EXPECT_EQ(answer, "yes") << "after a rest";
            Pass(1);
        }
    ask();
    Pass(1);
    Input::PressKey(Key::Return);
    Pass(0.2);
    EXPECT_EQ(answer, "yes");
}

TEST_F(MessageTest, WhoTapsOnGetsThroughAllNews) {
    Message("A").AddOk().EnqeueMVMessageInstance();
    Pass(0.25);
    Vec2 place(Part("Buttons/Button0").transform.Position());
    Close();
    for (double pause : {0.1, 0.3, 0.45}) {
        Input::Press(0, place); // before there are any
        Input::Release(0);
        Frames(2);
        for (int i = 0; i < 3; ++i) Message("A").AddOk().EnqeueMVMessageInstance();
        for (double end = Clock::UnscaledTime() + 4; Clock::UnscaledTime() < end;) {
            Input::Press(0, place);
            Pass(0.05);
            Input::Release(0);
            Pass(pause);
        }
        EXPECT_EQ(Shown(), "") << pause;
    }
}

TEST_F(MessageTest, AForcedOneInterruptsAndTheOtherComesBack) {
    Message("A").SetInputField("?", "", 10, {}).EnqeueMVMessageInstance();
    Pass(0.2);
    Message("F").SetForceMessage(true).SetInputField("?", "", 10, {}).EnqeueMVMessageInstance();
    EXPECT_EQ(Shown(), "F");
    hub.inputField->GetInputField().SetText("typed");
    Message("B").EnqeueMVMessageInstance();
    Pass(0.5);
    EXPECT_EQ(hub.inputField->GetInputField().GetText(), "typed") << "it was not shown again";
    Close();
    EXPECT_EQ(Shown(), "A");
    EXPECT_EQ(hub.inputField->GetInputField().GetText(), "");
    Close();
    EXPECT_EQ(Shown(), "B");
    Close();
    EXPECT_EQ(closed, "FAB");
}

TEST_F(MessageTest, AButtonMayQueueAnotherMessage) {
    for (bool isForced : {false, true}) {
        MVMessage::ShowQuestion("Q", "")
            .AddButton(
                "next", [=, this] { Message("N").SetForceMessage(isForced).EnqeueMVMessageInstance(); },
                ButtonStyle::NORMAL)
            .EnqeueMVMessageInstance();
        Pass(0.2);
        Click("Buttons/Button0");
        Pass(0.5);
        EXPECT_EQ(Shown(), "N");
        Close();
        EXPECT_EQ(Shown(), "") << "the question is gone as well";
    }
}

TEST_F(MessageTest, ATimerClosesItsOwnMessageOnly) {
    Message("A").SetDisableAfter(2).EnqeueMVMessageInstance();
    Pass(1);
    Message("F").SetForceMessage(true).EnqeueMVMessageInstance();
    Pass(5);
    EXPECT_EQ(Shown(), "F");
    Close();
    EXPECT_EQ(Shown(), "A");
    Pass(2.2);
    EXPECT_EQ(Shown(), "") << "its time began anew";
}

TEST_F(MessageTest, AreTakenBackByTheirKey) {
    for (double popIn : {0.0, 0.2}) {
        closed = "";
        Message("A").SetMessageKey("k").EnqeueMVMessageInstance();
        Message("B").EnqeueMVMessageInstance();
        Message("C").SetMessageKey("k").EnqeueMVMessageInstance();
        Pass(popIn);
        hub.RemoveMessagesWithKey("k");
        EXPECT_FALSE(hub.HasMessagesWithKey("k"));
        Pass(0.5);
        EXPECT_EQ(Shown(), "B");
        EXPECT_EQ(closed, "A") << "C was never seen";
        Close();
        EXPECT_EQ(Shown(), "");
    }
}

TEST_F(MessageTest, WaitUntilThePlayerMayBeDisturbed) {
    MVMessage::canShowPlayerMessages = false;
    Message("A").EnqeueMVMessageInstance();
    Message("F").SetForceMessage(true).EnqeueMVMessageInstance();
    EXPECT_EQ(Shown(), "F");
    Close();
    Pass(1);
    EXPECT_EQ(Shown(), "");
    hub.HideMessageBackBttn();
    MVMessage::canShowPlayerMessages = true;
    Pass(0.2);
    EXPECT_EQ(Shown(), "A") << "nobody can close what was not seen";
}

TEST_F(MessageTest, NewsLetANewCarBeSeenFirst) {
    Object& reveal = Object::Create("Reveal");
    reveal.Add<Cover>().kind = Cover::Kind::SHOW;
    Message("N").SetCanWait(true).EnqeueMVMessageInstance();
    EXPECT_EQ(Shown(), "");
    Message("Q").EnqeueMVMessageInstance();
    EXPECT_EQ(Shown(), "Q") << "a question about the car";
    reveal.SetActive(false);
    Close();
    EXPECT_EQ(Shown(), "N");
}

TEST_F(MessageTest, NewsComeAfterTheRest) {
    MVMessage::canShowPlayerMessages = false;
    Message("N").SetCanWait(true).EnqeueMVMessageInstance();
    Message("A").EnqeueMVMessageInstance();
    Message("B").EnqeueMVMessageInstance();
    MVMessage::canShowPlayerMessages = true;
    Pass(0.2);
    Close();
    Close();
    EXPECT_EQ(closed, "AB");
    EXPECT_EQ(Shown(), "N");
}

TEST_F(MessageTest, AToolboxIsOpenedInItsTurn) {
    auto toolbox = Make<Toolbox>();
    toolbox->toolbox_id = 9;
    toolbox->accessories = {"hat"};
    MVPlayerInventory::newInventory.clear();
    hub.ShowToolbox(toolbox, [this] { closed += "T"; });
    Message("A").EnqeueMVMessageInstance();
    EXPECT_EQ(toolbox->toolbox_id, 6);
    EXPECT_EQ(MVPlayerInventory::newInventory, std::vector<std::string>{"hat"});
    Pass(0.5);
    EXPECT_TRUE(MVMessage::IsShowingToolbox());
    Close();
    EXPECT_EQ(closed, "T");
    EXPECT_EQ(Shown(), "A");
}

TEST_F(MessageTest, AForcedToolboxMayComeWhileAMessagePopsInOrOut) {
    for (bool isClosing : {false, true}) {
        closed = "";
        Message("A").SetDisableAfter(-1).EnqeueMVMessageInstance();
        if (isClosing) {
            Pass(0.2);
            hub.HideMessageBackBttn();
        }
        hub.ShowToolbox(Make<Toolbox>(), [this] { closed += "T"; }, true);
        Pass(1);
        Close();
        EXPECT_EQ(Shown(), isClosing ? "" : "A");
        Close();
        EXPECT_EQ(closed, isClosing ? "AT" : "TA");
    }
}

// Whatever is queued, by whomever and how fast time goes, each message comes and each can be closed.
TEST_F(MessageTest, AnyMixComesAndGoes) {
    Random::Seed(7);
    for (float timeScale : {1.0f, 0.05f, 0.0f}) {
        Clock::SetTimeScale(timeScale);
        int made = 0, gone = 0;
        for (int step = 0; step < 400; ++step) {
            bool isLast = step > 200;
            if (!isLast && Random::Value() < 0.2f) {
                auto message = MVMessage::ShowMessage("M", "").AddFunctionToBackBttn([&] { ++gone; });
                if (Random::Value() < 0.3f) message.SetForceMessage(true);
                if (Random::Value() < 0.3f) message.SetDisableAfter(0.5f);
                if (Random::Value() < 0.3f)
                    message.SetMessageKey("k").AddFunctionToBackBttn({});
                else
                    ++made;
                message.EnqeueMVMessageInstance();
            }
            if (!isLast && Random::Value() < 0.05f)
                hub.ShowToolbox(Make<Toolbox>(), {}, Random::Value() < 0.5f);
            if (Random::Value() < 0.1f) {
                hub.RemoveMessagesWithKey("k");
                EXPECT_FALSE(hub.HasMessagesWithKey("k"));
            }
            if (Random::Value() < 0.3f) hub.HideMessageBackBttn();
            Frames(Random::Range(1, 20));
        }
        EXPECT_EQ(gone, made) << timeScale;
        EXPECT_EQ(Shown(), "") << timeScale;
        EXPECT_TRUE(hub.MessageQueue().empty()) << timeScale;
    }
}

TEST_F(MessageTest, TheScreenIsNotLeftDimmed) {
    Message("A").EnqeueMVMessageInstance();
    Pass(0.5);
    hub.InstantHideToolbox();
    Pass(0.5);
    EXPECT_FALSE(hub.object->Find("Background")->IsActive());
}
