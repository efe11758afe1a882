#include "engine/core/text/Culture.h"
#include "engine/render/screen/Screen.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/assets/Assets.h"
#include "engine/scene/assets/Template.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/ToolboxContentAmount.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/countdown/TimeUpdateUIText.h"
#include "game/ui/loading/ShopLoader.h"
#include "game/ui/message/MessageTop.h"
#include "game/ui/motion/ScrewedLinesAnimated.h"
#include "game/ui/pages/SwipableMenu.h"
#include "game/ui/widgets/FilledCircle.h"
#include "game/visuals/stages/MVRenderTexture.h"
#include "tests/Pictures.h"
#include "tests/ScreenCheck.h"
#include "tests/game/GameTest.h"

// Messages of every kind and the widgets beside each other, in the languages with the longest and the widest
// texts, on a phone's and a tablet's shape.
class MessageGalleryTest : public GameTest {
protected:
    MessageGalleryTest() {
        Place(R"(<template><object name="Sky" anchor="center"><Canvas/><CanvasScaler/><Image color="sky"/>
            </object></template>)");
    }

    template <class... Values> static std::string Say(const char* key, const Values&... values) {
        return FillText(LocalizationManager::GetLozalizedString(key), values...);
    }

    void InEveryLook(const std::function<void()>& show) {
        for (int width : {750, 1000}) {
            Window::OpenOffscreen({width, 1334});
            for (Language language : {Language::EN, Language::RU, Language::DE}) {
                LocalizationManager::currentLanguage = language;
                LocalizationManager::instance->SetLanguage(false);
                Pass(0.5);
                look = "_" + std::string(NameOf(language)) + "_" + std::to_string(width);
                show();
            }
        }
    }

    static Rect PixelsOf(const Object& part) {
        Rect area = part.GetRect().GetRect();
        Vec2 min = part.transform.PointToWorld(Vec3(area.min, 0));
        return {min, Vec2(part.transform.PointToWorld(Vec3(area.Max(), 0))) - min};
    }

    // Names the parts of the message that touch each other or the edge of the screen.
    static std::string FindTouching() {
        std::vector<Object*> parts;
        for (const char* path :
             {"Head/Headline", "Text", "Picture", "SecondText", "Input", "Stars", "Buttons/Button0",
              "Buttons/Button1", "Buttons/Button2", "Back", "Below/Card"})
            parts.push_back(MVMessage::instance->object->Find("MessageObj/Panel/" + std::string(path), true));
        for (auto* tab : MVMessage::instance->object->GetAllInChildren<MessageTop>())
            parts.push_back(tab->object->Find("Body/Icon/MedalPlace/Medal/Plate"));
        std::erase(parts, nullptr);
        constexpr float Gap = 6;
        std::string touching;
        for (size_t i = 0; i < parts.size(); ++i) {
            Rect area = PixelsOf(*parts[i]), screen{Vec2(Gap), Vec2(Screen::Size()) - 2 * Gap};
            if (!screen.Contains(area.min) || !screen.Contains(area.Max()))
                touching += parts[i]->name + " the edge\n";
            for (size_t k = 0; k < i; ++k) {
                Rect other = PixelsOf(*parts[k]);
                Vec2 apart = glm::max(area.min - other.Max(), other.min - area.Max());
                if (apart.x < Gap && apart.y < Gap) touching += parts[i]->name + " " + parts[k]->name + "\n";
            }
        }
        return touching;
    }

    void Show(const std::string& name, MVMessageInstance message) {
        message.SetForceMessage(true).EnqeueMVMessageInstance();
        Pass(0.5);
        EXPECT_EQ(FindCutTexts(*MVMessage::instance->object), "") << name << look;
        EXPECT_EQ(FindTouching(), "") << name << look;
        SavePicture("message_" + name + look);
        MVMessage::instance->HideMessageBackBttn();
        Pass(0.2);
    }

    void ShowQuestions() {
        std::string price = MVResources::GetGreensString(250), longer = Say("anonymity_description");
        for (const char* key : {"facebook_data", "notifications_off_description", "not_connected_message",
                                "no_vehicle_recognized", "could_not_make_purchase", "rewarded_video_issue"})
            longer += "\n\n" + Say(key);
        Show("plain", MVMessage::ShowMessage(Say("not_connected"), Say("not_connected_message")));
        Show("question", MVMessage::ShowQuestion(Say("scrap_car"), Say("scrap_car_for", "Pebble", price))
                             .SetMessageIcon(MessageIcons::SCRAP_CAR)
                             .AddButton(Say("yes"), {}, ButtonStyle::NORMAL)
                             .AddButton(Say("no"), {}, ButtonStyle::SMALL));
        Show("three", MVMessage::ShowQuestion(Say("anonymity"), longer)
                          .SetMessageIcon(MessageIcons::ANONYMITY)
                          .SetTextAligment(TextAlignment::LEFT)
                          .AddButton(Say("continue"), {}, ButtonStyle::HIGHLIGHT)
                          .AddButton(Say("facebook_popup"), {}, ButtonStyle::FACEBOOK)
                          .AddButton(Say("go_to_race"), {}, ButtonStyle::SCAN));
        Show("field", MVMessage::ShowQuestion(Say("settings"), Say("displayname_not_unique"))
                          .SetMessageIcon(MessageIcons::CAR_PLATE)
                          .SetInputField(Say("enter_displayname"), "", 20, {})
                          .AddButton(Say("ok"), {}, ButtonStyle::NORMAL));
        Show("cards", MVMessage::ShowMessage(Say("already_connected"),
                                             Say("already_connected_facebook", "Play", "Robin"))
                          .SetMessageIcon(MessageIcons::GOOGLEPLAY)
                          .AddButtomBotton(card, {})
                          .AddButtomBotton(card, {}));
    }

    void ShowPictures() {
        Show("tabs",
             MVMessage::ShowMessage(Say("missions"),
                                    Say("mission_skip_body") + "{IMAGE}" + Say("greens_tooltip"))
                 .SetMessageIcon(MessageIcons::MISSION_COLLECT)
                 .AddMessageContentImage(Assets::Load<Sprite>("icons/item/toolbox_2"))
                 .AddAdditionalHeader(Say("garage"), Say("cars_tooltip"), MessageIcons::PARKING, nullptr)
                 .AddAdditionalHeader(Say("garage"), Say("cars_tooltip"), MessageIcons::WALLET, nullptr)
                 .SetRays({1, 0.9f, 0.5f})
                 .AddButton(MVResources::GetGreensString(250), {}, ButtonStyle::SHOP));
        MVRenderTexture& stage = *MVManagers::instance->mvCarhandler->MVRenderTexture;
        stage.ShowCar("glidewing", false);
        Show("film", MVMessage::ShowMessage(Say("unicar_bonus"), Say("anonymity_description"))
                         .SetShowMessageIcon(false)
                         .SetRenderTexture(stage.GetRenderTexture().Shared(), -630)
                         .AddTagBackground(Assets::Load<CarTag>("cars/tags#sport"))
                         .SetButtomCenterAnchor(true)
                         .SetYOffset(270)
                         .AddButton(Say("ok"), {}, ButtonStyle::NORMAL));
        stage.HideRenderTextureObjs();
        auto& achievements = *MVManagers::instance->mvAchievementManager;
        auto& achievement = *achievements.Achievements().at(0);
        achievements.SetPlayerAchievements(Make<PlayerAchievements>());
        achievements.AddToPlayerAchievement(achievement.AchievementId, 1000000);
        auto content = Make<ToolboxContentAmount>();
        content->toolboxName = Say("achievements");
        Show("stars", MVMessage::ShowAchievement(achievement)
                          .SetToolboxContent(content, nullptr)
                          .AddButton(Say("claim"), {}, ButtonStyle::HIGHLIGHT));
    }

    std::string look;
    AssetPtr<Template> card = AssetPtr<Template>(Template::Parse(
        R"(<template><object name="Card" size="680 300"><Image sprite="icons/ui/card"/></object></template>)"));
};

TEST_F(MessageGalleryTest, NothingIsCutOffOrTouches) {
    InEveryLook([this] {
        ShowQuestions();
        ShowPictures();
    });
}

TEST_F(MessageGalleryTest, TheWidgetsAreOneFamily) {
    InEveryLook([this] {
        Object& page = Place(Assets::Read("../tests/gallery/widgets.xml"));
        for (int icon = 0; icon <= int(MessageIcons::APPLE); ++icon) {
            Object& place = page.Find("Icons")->Child(0).Copy(page.Find("Icons"));
            place.SetActive(true);
            place.GetInChildren<MessageTop>()->SetMessageTop(MessageIcons(icon));
        }
        page.GetInChildren<MessageTop>()->SetPicture(Assets::Load<Sprite>("icons/player/driver_1"));
        page.Get<SwipableMenu>()->ChangeScreen(1);
        auto& countdown = *page.GetInChildren<TimeUpdateUIText>();
        countdown.SetEndTime(MVTimeHandler::backendTime + TimeSpan::FromMinutes(754));
        countdown.SetStartTime(MVTimeHandler::backendTime - TimeSpan::FromMinutes(600));
        page.GetInChildren<FilledCircle>()->SetPreFill(0.8f);
        page.GetInChildren<FilledCircle>()->SetFillOverTime(0, 0.6f, {}, 0, 0.5f);
        page.GetInChildren<ScrewedLinesAnimated>()->SetTexts("Shilver", Say("unicar_bonus"));
        page.GetInChildren<ScrewedLinesAnimated>()->AnimateLinesIn();
        page.GetInChildren<ShopLoader>()->SetLoading(true);
        TooltipsHandler::ShowTooltip(Say("tools_tooltip"), *countdown.object)
            .SetAnchor(ToolTipAnchor::BUTTOM)
            .SetOffset(50)
            .Start();
        Pass(1);
        EXPECT_EQ(FindCutTexts(page) + FindCutTexts(*MVMessage::instance->object), "") << look;
        SavePicture("widgets" + look);
        page.Destroy();
    });
}
