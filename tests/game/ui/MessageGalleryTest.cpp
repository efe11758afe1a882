#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Template.h"
#include "game/data/CarTag.h"
#include "game/shell/lobby/MVLobby.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/ui/MVMessage.h"
#include "tests/ScreenCheck.h"
#include "tests/game/GameTest.h"
#include <fstream>

// Messages of every kind, in the languages with the longest and the widest texts, on a phone's and a tablet's
// shape. PICTURES=DIR in the environment saves what is seen.
class MessageGalleryTest : public GameTest {
protected:
    MessageGalleryTest() { MVLobby::canShowPlayerMessages = true; }
    ~MessageGalleryTest() override { Window::OpenOffscreen(); }

    static std::string Say(const char* key) { return LocalizationManager::GetLozalizedString(key); }

    void Look(const std::string& name) {
        Pass(0.5);
        EXPECT_EQ(FindCutTexts(*MVMessage::instance->object), "") << name;
        const char* folder = std::getenv("PICTURES");
        if (!folder) return;
        Screen::DrawNextFrames(1);
        Frames(1);
        std::ofstream(std::string(folder) + "/message_" + name + ".png") << Screen::Capture().EncodePng();
    }

    void ShowAll(const std::string& suffix) {
        auto none = [] {};
        auto next = [&](const char* name, const MVMessageInstance& message) {
            MVMessageInstance(message).SetForceMessage(true).EnqeueMVMessageInstance();
            Look(name + suffix);
            Pass(0.2);
            MVMessage::instance->HideMessageBackBttn();
            Pass(0.5);
        };
        std::string text = Say("anonymity_description"), longer = text;
        for (const char* key : {"facebook_data", "notifications_off_description", "not_connected_message",
                                "garage_message_greens"})
            longer += "\n\n" + Say(key);
        next("plain", MVMessage::ShowMessage(Say("not_connected"), Say("not_connected_message")));
        next("question", MVMessage::ShowQuestion(Say("scrap_car"), Say("garage_message_greens"))
                             .SetMessageIcon(MessageIcons::SCRAP_CAR)
                             .AddButton(Say("yes"), none, ButtonStyle::NORMAL)
                             .AddButton(Say("no"), none, ButtonStyle::SMALL));
        next("three", MVMessage::ShowQuestion(Say("anonymity"), longer)
                          .SetMessageIcon(MessageIcons::ANONYMITY)
                          .SetTextAligment(TextAlignment::LEFT)
                          .AddButton(Say("continue"), none, ButtonStyle::HIGHLIGHT)
                          .AddButton(Say("facebook_popup"), none, ButtonStyle::FACEBOOK)
                          .AddButton(Say("go_to_garage"), none, ButtonStyle::SCAN));
        next("tabs",
             MVMessage::ShowMessage(Say("missions"), text + "{IMAGE}" + Say("greens_tooltip"))
                 .SetMessageIcon(MessageIcons::MISSION_COLLECT)
                 .AddMessageContentImage(Assets::Load<Sprite>("icons/item/toolbox_2"))
                 .AddAdditionalHeader(Say("garage"), Say("cars_tooltip"), MessageIcons::PARKING, nullptr)
                 .AddAdditionalHeader(Say("garage"), Say("cars_tooltip"), MessageIcons::WALLET, nullptr)
                 .SetRays({1, 0.8f, 0.2f})
                 .AddButton("<sprite=10> 250", none, ButtonStyle::SHOP));
        next("field", MVMessage::ShowQuestion(Say("settings"), Say("displayname_not_unique"))
                          .SetMessageIcon(MessageIcons::CAR_PLATE)
                          .SetInputField(Say("enter_displayname"), "", 20, {})
                          .AddButton(Say("ok"), none, ButtonStyle::NORMAL));
    }
};

TEST_F(MessageGalleryTest, NothingIsCutOff) {
    for (auto size : {glm::ivec2(750, 1334), glm::ivec2(1000, 1334)}) {
        Window::OpenOffscreen(size);
        for (Language language : {Language::EN, Language::RU, Language::DE}) {
            LocalizationManager::currentLanguage = language;
            LocalizationManager::instance->SetLanguage(false);
            Pass(0.5);
            ShowAll("_" + std::string(NameOf(language)) + "_" + std::to_string(size.x));
        }
    }
}
