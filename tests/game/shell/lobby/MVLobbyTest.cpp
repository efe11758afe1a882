#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/backend/actions/ShopRequests.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/GenericReward.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/player/MVAnnouncementsAndMessages.h"
#include "game/data/player/MVMissionsManager.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/data/player/MVXPHandler.h"
#include "game/data/races/MVRace.h"
#include "game/progression/achievements/ShowAchievements.h"
#include "game/progression/missions/MVShowMissions.h"
#include "game/shell/lobby/LobbyHighlights.h"
#include "game/shop/MVShop.h"
#include "game/ui/Cover.h"
#include "game/ui/message/FeatureDisabled.h"
#include "tests/ScreenCheck.h"
#include "tests/game/shell/lobby/LobbyTest.h"
#include <algorithm>

class MVLobbyTest : public LobbyTest {
protected:
    ~MVLobbyTest() override {
        MVXPHandler::ClearAll();
        MVCarHandler::newCars.clear();
    }

    static PlayerDriverProgressionLevel& Progression() { return *Player().driver_progression; }
    std::string Badge(const std::string& button) {
        Pass(0.2);
        return TextOf(button + "/Badge");
    }
    static std::string Gain() { return TextOf("XPGain"); }

    // Whether the player is told that it is not to be had, or its panel opens. That is closed again.
    bool Answers(const std::string& operation) {
        auto isInboxOpen = [] { return Cover::WantedCounters() == Cover::Counters::HIDE; };
        bool hadMissions = Lobby().IsShowingMissions(), hadInbox = isInboxOpen();
        Object& track = Part("ProgressionScreen");
        track.Get<CanvasGroup>()->SetAlpha(1); // it is opened from nothing
        Lobby().object->Operate(operation);
        bool hasInbox = isInboxOpen() && !hadInbox;
        bool hasAnswered = hasInbox || !Messages().empty() || MVMessage::IsShowingSomething() ||
                           MVShop::IsShopActive() || Lobby().IsShowingMissions() != hadMissions ||
                           track.Get<CanvasGroup>()->Alpha() == 0;
        track.SetActive(false);
        CloseMessage();
        MVShowMissions::instance->Bttn_Back();
        if (hasInbox) MVShowAnnouncements::instance->Bttn_Back();
        ShowAchievements::instance->Close();
        MVShop::instance->Close();
        Pass(0.3);
        return hasAnswered;
    }
    void CloseMessage() {
        if (Messages().empty()) return;
        Pass(0.6);
        MVMessage::instance->HideMessageBackBttn();
        Pass(0.6);
    }
};

TEST_F(MVLobbyTest, EachButtonAnswersUnlessSomethingOfItsOwnListIsOpen) {
    using Names = std::vector<std::string>;
    const Names panels = {"MissionsPanel", "InboxPanel", "ProgressionScreen"};
    const std::pair<std::string, Names> buttons[] = {
        {"Bttn_Shop", {}},
        {"Bttn_DriverProgression", {"MissionsPanel", "InboxPanel", "Burger"}},
        {"Bttn_Missions", {"MissionsPanel", "InboxPanel", "ProgressionScreen", "Burger"}},
        {"Bttn_Achievements", panels},
        {"Bttn_Announcements", panels},
        {"Bttn_Messages", panels}};
    for (auto& [button, guards] : buttons)
        for (std::string open : {"MissionsPanel", "InboxPanel", "ProgressionScreen", "Burger"}) {
            Object& panel = Part(open == "MissionsPanel" ? "MissionsPanel/MissionsPage" : open);
            panel.SetActive(true);
            EXPECT_EQ(Answers(button), std::ranges::count(guards, open) == 0) << button << " under " << open;
            panel.SetActive(false);
        }
    EXPECT_EQ(Scenes::Current(), "MVLobby");
    for (const std::string& open : panels) Part(open).SetActive(true);
    Lobby().object->Operate("Bttn_CarList");
    EXPECT_TRUE(WaitUntil([] { return Scenes::Current() == "MVCarList"; }, 5));
}

TEST_F(MVLobbyTest, TheRacesTheScannerAndTheFriendsAreReachedWhateverIsOpen) {
    for (auto [button, scene] : {std::pair("Bttn_RaceTokensAndMissions", "MVRaces"),
                                 {"Bttn_Camera", "MVCamera"},
                                 {"Bttn_Social", "MVSocial"}})
        for (const char* open : {"MissionsPanel", "InboxPanel", "ProgressionScreen", "Burger"}) {
            Part(open).SetActive(true);
            Lobby().object->Operate(button);
            EXPECT_TRUE(WaitUntil([&] { return Scenes::Current() == scene; }, 2))
                << button << " under " << open;
            Pass(1);
            Open();
        }
}

TEST_F(MVLobbyTest, NewcomersAreHeldUntilTheirRacesAreDriven) {
    MVOnboarding::SetCurrentState(MVOnboarding::OnboardingState::SECONDRACE);
    for (const char* button :
         {"Bttn_Camera", "Bttn_RaceTokensAndMissions", "Bttn_Social", "Bttn_Shop", "Bttn_Settings"})
        EXPECT_FALSE(Answers(button) || MVSceneloader::instance->IsLoading()) << button;
    MVOnboarding::SetCurrentState(MVOnboarding::OnboardingState::DONE);
    Lobby().Bttn_Settings();
    EXPECT_TRUE(WaitUntil([] { return Scenes::Current() == "MVSettings"; }, 2));
}

TEST_F(MVLobbyTest, WhatTheSettingsSwitchOffIsGreyOrGone) {
    GameSparksMetaSettings& settings = *MVManagers::Settings();
    settings.general_settings.enable_shop = false;
    settings.achievements.enabled_from_build.reset();
    Open();
    auto isGrey = [](const std::string& entry) {
        return bool(Part("LowerButtons/Entries/" + entry + "/Top").Get<Image>()->GetMaterial());
    };
    EXPECT_TRUE(isGrey("Shop"));
    EXPECT_FALSE(isGrey("Social"));
    SavePicture("lobby_switched_off");
    EXPECT_TRUE(Answers("Bttn_Shop"));
    EXPECT_FALSE(Part("UpperButtons/Achievements").IsActive());
    EXPECT_FALSE(Answers("Bttn_Achievements"));

    EXPECT_FALSE(Answers("Bttn_QuickRace")); // the car jumps
    settings.quickrace.enabled_from_build.reset();
    Lobby().object->Operate("Bttn_QuickRace");
    EXPECT_TRUE(WaitUntil([] { return Scenes::Current() == "MVRaces"; }, 2));
}

TEST_F(MVLobbyTest, ALoadOfThePlayerRefreshesTheBadges) {
    Pass(3);
    Backend().races->currentPlayerRaceList.at(0)->is_closed = true;
    Backend().playerLoad->UpdatePlayerDetails();
    EXPECT_EQ(Badge("LowerButtons/Ways/Races"), "1");
}

TEST_F(MVLobbyTest, TheNextPlayerFindsNothingOfTheFormerOne) {
    Pass(3);
    ASSERT_FALSE(Backend().races->currentPlayerRaceList.empty() || Backend().shop->VirtualGoodsList.empty());
    MVPlayerInventory::AddToNewInventory("spoiler03");
    MVMessage::canShowPlayerMessages = false;
    MVMessage::ShowMessage("Former", "").EnqeueMVMessageInstance();
    Backend().account->DeletePlayer({}, {});
    ASSERT_TRUE(WaitUntil([] { return Scenes::Current() == "MVSignUp"; }));
    EXPECT_TRUE(Backend().races->currentPlayerRaceList.empty());
    EXPECT_TRUE(Backend().shop->VirtualGoodsList.empty());
    EXPECT_LT(Backend().shop->lastShopUpdate, 0);
    EXPECT_TRUE(MVCarHandler::playerCarlist.empty());
    EXPECT_TRUE(MVPlayerInventory::newInventory.empty());
    EXPECT_TRUE(MVManagers::instance->mvMissionsManager->GetMissions().empty());
    EXPECT_TRUE(Messages().empty());
}

TEST_F(MVLobbyTest, BadgesCountWhatWaits) {
    Pass(3); // until the lists that the lobby asks for have come
    const std::string entries = "LowerButtons/Entries/";
    MVCarHandler::newCars = {"a", "b", "c"};
    Backend().races->currentPlayerRaceList.at(0)->is_closed = true;
    Player().ads.shop_toolbox = Clock::UtcEpoch() + 60000;
    Progression().unclaimedSteps = {{.step = 1}};
    Lobby().highlights->SetButtonHighlights();
    EXPECT_EQ(Badge(entries + "Garage"), "3");
    EXPECT_EQ(Badge("LowerButtons/Ways/Races"), "1");
    EXPECT_EQ(Badge(entries + "Shop"), "");
    EXPECT_EQ(Badge(entries + "Progress"), ""); // its shine is enough for one
    auto isScannerNew = [&] { return Part(entries + "Camera/Top/Highlight").IsActive(); };
    EXPECT_TRUE(isScannerNew());

    Player().ads.shop_toolbox = Clock::UtcEpoch() + 1000;
    Backend().races->currentPlayerRaceList.at(1)->is_closed = true;
    Pass(3);
    EXPECT_EQ(Badge(entries + "Shop"), "1") << "it comes with time";
    EXPECT_EQ(Badge("LowerButtons/Ways/Races"), "2") << "they close with time";
    Progression().unclaimedSteps.push_back({.step = 2});
    Player().authentications.push_back({.systemId = ExternalAuthentication::FB, .active = false});
    MVOnboarding::OverwritePostTooltip(MVOnboarding::PostOnboardingTooltips::CAMERA);
    Lobby().highlights->SetButtonHighlights();
    EXPECT_FALSE(isScannerNew());
    Lobby().highlights->SetExternalAuthenticationHighlight();
    EXPECT_EQ(Badge(entries + "Progress"), "2");
    EXPECT_EQ(Badge("UpperButtons/Menu"), "1");
    SavePicture("lobby_badges");

    auto message = Make<Message>();
    MVManagers::instance->mvAnnouncementsAndMessages->currentMessages = {message};
    auto mail = [&] {
        Lobby().highlights->SetAnnouncementHighlight();
        return Badge("UpperButtons/Mail");
    };
    EXPECT_EQ(mail(), "");
    message->generic_reward = Make<GenericReward>();
    EXPECT_EQ(mail(), "1");
    message->collected_at = 1;
    EXPECT_EQ(mail(), "");
}

TEST_F(MVLobbyTest, GainsOfXPWaitForAFreeScreenAndFillTheBarOneAfterTheOther) {
    Object& bar = Part("UpperButtons/PlayerLevel/Track/Room");
    auto filled = [&] { return bar.Find("Fill")->GetRect().Size().x; };
    float way = bar.Find("Way")->GetRect().Size().x - 44; // up to the sign of the step
    float empty = filled(), perXP = way / Progression().StepXPAmount();
    FeatureDisabled::Show();
    MVXPHandler::EnqueXP(15, "first");
    MVXPHandler::EnqueXP(30, "second");
    Pass(3);
    EXPECT_EQ(Gain(), "");
    CloseMessage();
    ASSERT_TRUE(WaitUntil([] { return Gain() == "+0XP first"; }, 3));
    SavePicture("lobby_xp");
    EXPECT_NEAR(filled() - empty, 15 * perXP, 0.5);
    EXPECT_FALSE(Progression().goneOverOnePercent);

    int loads = Requests("AccountDetailsRequest");
    EXPECT_TRUE(WaitUntil([] { return Gain() == "+30XP second"; }, 1));
    EXPECT_TRUE(Progression().goneOverOnePercent);
    Pass(1);
    SavePicture("lobby_xp_counting");
    EXPECT_EQ(Requests("AccountDetailsRequest"), loads);
    EXPECT_TRUE(WaitUntil([] { return Gain() == ""; }, 3));
    EXPECT_EQ(Requests("AccountDetailsRequest"), loads + 1);
}

TEST_F(MVLobbyTest, AGainOfXPOnALevelWithoutALengthLeavesTheBarAlone) {
    Progression().progression.xp_to_next_level = 0;
    RectTransform& fill = Part("UpperButtons/PlayerLevel/Track/Room/Fill").GetRect();
    float before = fill.RightInset();
    MVXPHandler::EnqueXP(5, "gain");
    ASSERT_TRUE(WaitUntil([] { return Gain() == "+0XP gain"; }, 5));
    EXPECT_EQ(fill.RightInset(), before);
}

TEST_F(MVLobbyTest, TheBarsMakeRoomForTheMissions) {
    auto& missions = *Part("MissionsPanel").Get<MVShowMissions>();
    for (bool open : {true, false}) {
        missions.onSetMissionScreen.Raise(open);
        Pass(0.2);
        EXPECT_EQ(Part("UpperButtons").transform.LocalPosition().y, open ? 600 : 0);
        EXPECT_EQ(Part("LowerButtons").transform.LocalPosition().y, open ? -650 : 0);
        EXPECT_EQ(Part("LowerButtons/CarName").IsActive(), !open);
    }
}

TEST_F(MVLobbyTest, TheBurgerMenuOpensAndClosesAndNothingIsCutInAnyLanguage) {
    for (glm::ivec2 size : {glm::ivec2(750, 1334), glm::ivec2(1200, 1600)}) {
        Window::OpenOffscreen(size);
        Lobby().Bttn_BurgerMenu();
        for (const EnumName& language : NamesOf(Language())) {
            LocalizationManager::instance->SetLanguage(Language(language.value), nullptr);
            Pass(0.3);
            EXPECT_EQ(FindCutTexts(*Lobby().object), "") << language.name;
        }
        EXPECT_NE(TextOf("Burger"), "");
        Input::PressKey(Key::Escape);
        Input::ReleaseKey(Key::Escape);
        Pass(0.3);
        EXPECT_FALSE(Part("Burger").IsActive());
    }
}
