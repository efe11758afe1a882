#include "game/shell/lobby/MVLobby.h"
#include "engine/core/Clock.h"
#include "engine/core/Culture.h"
#include "engine/files/Files.h"
#include "engine/render/Effects.h"
#include "engine/scene/Object.h"
#include "engine/scene/Tween.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/GSPlayer.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/PlayerLoad.h"
#include "game/backend/RaceRequests.h"
#include "game/backend/ShopRequests.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/MVAchievementManager.h"
#include "game/data/MVAnnouncementManager.h"
#include "game/data/MVAnnouncementsAndMessages.h"
#include "game/data/MVCarHandler.h"
#include "game/garage/widgets/CarNameAndTag.h"
#include "game/garage/MVCarlist.h"
#include "game/race/Track.h"
#include "game/race_org/MVOnboarding.h"
#include "game/race_org/MVRace.h"
#include "game/shell/MVDebug.h"
#include "game/shell/MVManagers.h"
#include "game/shell/MVTimeHandler.h"
#include "game/shell/lobby/LobbyBackground.h"
#include "game/shell/lobby/PlayerLevel.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/shell/settings/MVGraphicsHandler.h"
#include "game/shell/sound/MVSoundManager.h"
#include "game/social/MVSocial.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVXPHandler.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/ButtonColor.h"
#include "game/ui/buttons/ButtonCustomColoring.h"
#include "game/ui/buttons/ButtonHold.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/widgets/SetToGrayscale.h"
#include "game/visuals/ColorHandler.h"
#include <algorithm>

REGISTER_COMPONENT(MVLobby);

static constexpr const char* XPAddText = "+{0}XP {1}";

void MVLobby::OnCreated() { instance = this; }

void MVLobby::OnStarted() {
    sceneLoad = Clock::Time();
    Clock::SetTimeScale(1);
    Track::SetCurrentTrackVariant(TrackVariant::Normal);
    showBeta = false;
    canShowPlayerMessages = true;
    SetPlayerLevelCircle();
    SetMenuButtons();
    SetAnnouncementHighlight();
    SetExternalAuthenticationHighlight();
    Start(WaitForPlayer());
    MVManagers::instance->mvGraphicsHandler->SetGraphicsBasedOnTier();
    MVGraphicsHandler::SetShadowDistance(MVGraphicsHandler::ShadowMode::NEAR);
}

static bool IsPlayerLoaded() { return MVManagers::MyPlayer() && MVManagers::MyPlayer()->setFromGamesparks; }

Routine MVLobby::WaitForPlayer() {
    co_await Until{IsPlayerLoaded};
    SetPlayerLevelCircle();
    SetWorkshopIcons();
    StartupandMoveGraphics();
    Ptr<GSPlayer> player = MVManagers::MyPlayer();
    MVDebug::SetToolbarHeader("Player: " + player->PlayerDisplayName(), "player", player->player_id);

    co_await Until{[] { return MVManagers::Settings()->setFromGamesparks; }};
    co_await NextFrame{};
    co_await Until{[] { return !MVCarHandler::playerCarlist.empty(); }};
    SetFavCar();
}

void MVLobby::StartupandMoveGraphics() {
    MVGameSparksHandler& backend = MVManagers::Backend();
    const GameSparksMetaSettings& settings = *backend.settings;
    _achievementBttn->object->SetActive(settings.achievements.isEnabled());
    if (MVOnboarding::GetCurrentState() <= MVOnboarding::OnboardingState::CHOOSEACAR) {
        SetUpperAndLowerButtons(false);
        return lobbyBackground->ShowOnBoarding();
    }
    MVSceneloader::instance->MoveGraphics();
    if (backend.races->currentPlayerRaceList.size() <= 1)
        Tweens::Call(this, 1, [this] {
            MVManagers::Backend().races->Racelist_Get([this] { SetButtonHighlights(); }, {}, false);
        });
    constexpr double ShopLife = 7200;
    if (Clock::RealSeconds() > backend.shop->lastShopUpdate + ShopLife)
        Tweens::Call(this, 2, [] { MVManagers::Backend().shop->GetShopInventory(); });
    if (!settings.general_settings.enable_shop)
        menuButtons.at(Shop)->Get<SetToGrayscale>()->SetToGrayScale(true);
    if (!settings.general_settings.enable_social)
        menuButtons.at(Social)->Get<SetToGrayscale>()->SetToGrayScale(true);
}

// --- What the buttons tell

void MVLobby::SetPlayerName(const std::string&) {
    if (!MVGameSparksHandler::IsGameSparksAuthenticated()) return;
    SetPlayerLevelCircle();
    SetMenuButtons();
}

void MVLobby::SetPlayerLevelCircle() {
    if (IsPlayerLoaded() && !_isShowingXP) playerLevel->SetToPlayer();
}

void MVLobby::SetMenuButtons() {
    SetButtonHighlights();
    SetBadge(CarList, int(MVCarlist::newCars.size()));
}

void MVLobby::SetFavCar() { lobbyBackground->CreateCars(); }

void MVLobby::SetBadge(MenuButton button, int amount) { menuButtons.at(button)->SetNotification(amount); }
MVButton& MVLobby::MenuMVButton(MenuButton button) const { return *menuButtons.at(button)->Get<MVButton>(); }

void MVLobby::SetButtonHighlights() {
    if (!IsPlayerLoaded()) return;
    SetWorkshopIcons();
    auto& races = MVManagers::Backend().races->currentPlayerRaceList;
    int closed = int(std::ranges::count_if(races, [](auto& race) { return race->is_closed; }));
    SetBadge(Races, closed);
    auto& coloring = *menuButtons.at(Races)->Get<ButtonCustomColoring>();
    if (closed > 0) {
        MenuMVButton(Races).SetHighlight(false);
        coloring.SetCustomButtonColors(*MVManagers::instance->colorHandler->buttonColorHighlight);
    } else {
        MenuMVButton(Races).DisableHighlight();
        coloring.ResetCustomButton();
    }
    if (auto& progression = MVManagers::MyPlayer()->driver_progression) {
        int rewards = progression->AmountOfUnclaimedRewards();
        SetBadge(Progression, rewards == 1 ? 0 : rewards);
        SetDriverProgressionHighlight(progression->ShouldHighlight());
    }
    SetSocialHighlights();
    SetShopBadge();
    SetAchievementHighlight();
}

void MVLobby::SetWorkshopIcons() {
    if (!MVManagers::MyPlayer()->driver_progression) return;
    int level = MVManagers::MyPlayer()->driver_progression->workshop_level;
    for (auto& icon : _workshopIcons)
        icon->SetSprite(MVManagers::instance->mvCarhandler->GetWorkshopIcon(level, true));
}

void MVLobby::SetDriverProgressionHighlight(bool on) {
    MVButton& button = MenuMVButton(Progression);
    if (on) {
        button.SetHighlightColor();
    } else {
        button.DisableHighlight();
        button.SetDefaultColor();
        const PlayerDriverProgressionLevel& progression = *MVManagers::MyPlayer()->driver_progression;
        int highest = MVManagers::Settings()->driver_progression.max_driver_progression_level;
        on = progression.GetRawLevel() >= highest && progression.xp >= progression.progression.total_xp;
    }
    playerLevel->SetHighlight(on);
}

void MVLobby::SetSocialHighlights() {
    if (MVManagers::Settings()->general_settings.enable_social)
        SetBadge(Social, int(MVSocial::newSocial.size() + MVSocial::receivedRequests.size()));
}

void MVLobby::SetShopBadge() {
    bool isFree = MVManagers::MyPlayer()->ads.NextShopToolbox() < MVManagers::Backend().GetCurrentTime() &&
                  MVOnboarding::GetCurrentState() == MVOnboarding::OnboardingState::DONE;
    SetBadge(Shop, isFree);
}

void MVLobby::SetAchievementHighlight() {
    if (!MVManagers::Settings()->achievements.isEnabled()) return;
    if (MVManagers::instance->mvAchievementManager->AmountOfUnclaimedAchievements() > 0)
        _achievementBttn->SetHighlight(false);
    else
        _achievementBttn->DisableHighlight();
}

void MVLobby::SetAnnouncementHighlight() {
    auto player = MVManagers::MyPlayer();
    auto seen =
        MVTimeHandler::ConvertNullableEpoch(player ? player->latest_seen_announcement_time : std::nullopt);
    int news = MVManagers::instance->mvAnnouncementManager->GetNumberOfUnseenAnnoucements(seen);
    auto& inbox = MVManagers::instance->mvAnnouncementsAndMessages->currentMessages;
    bool hasMessages = std::ranges::any_of(inbox, [](const Ptr<Message>& message) {
        return message->is_unseen || (message->generic_reward && !message->collected_at);
    });
    _messageBttn->object->SetActive(hasMessages);
    _messageBttn->SetNotification(hasMessages);
    bool hasNews = news > 0 && MVOnboarding::GetCurrentState() == MVOnboarding::OnboardingState::DONE;
    _announcementBttn->object->SetActive(hasNews);
    _announcementBttn->SetNotification(hasNews);
}

void MVLobby::SetExternalAuthenticationHighlight() {
    auto player = MVManagers::MyPlayer();
    auto* facebook = player ? player->GetExternalAuthentication(ExternalAuthentication::FB) : nullptr;
    if (!facebook || facebook->active) return;
    _burgerBttn->SetNotification(1);
    _settingsBttn->SetNotification(1);
}

// --- XP gains, one after the other

void MVLobby::OnUpdate() {
    constexpr double Pause = 1.5;
    if (!_isShowingXP && !MVXPHandler::xpQueue.empty() && Clock::Time() > sceneLoad + Pause &&
        MVGameSparksHandler::IsGameSparksAuthenticated() && !MVMessage::IsShowingSomething())
        ShowNextXP();
}

void MVLobby::ShowNextXP() {
    _isShowingXP = true;
    auto [title, amount] = MVXPHandler::xpQueue.front();
    MVXPHandler::xpQueue.pop_front();
    MVSoundManager::Play(&MVSoundManager::ss_CountUpXP);

    PlayerDriverProgressionLevel& progression = *MVManagers::MyPlayer()->driver_progression;
    float step = progression.StepXPAmount(), from = 1, to = 1;
    if (step > 0 && !progression.ShouldHighlight()) {
        from = progression.CurrentStepPercentage();
        to = from + float(amount) / step;
    }
    if (to >= 1) progression.goneOverOnePercent = true;

    _xpText->SetText(FillText(XPAddText, amount, title));
    xpObj->SetActive(true);
    Layout::Rebuild(*xpObj);
    Tweens::Scale(*xpObj, 1, 0.2f).With(Ease::Spring).OnComplete([=, this] {
        if (from != to) playerLevel->ChangeXPFromTo(from, to, 0);
        Start(CountDownXPIE(amount, title));
        Tweens::Scale(*xpObj, 0, 0.3f).Delay(2).With(Ease::Spring).OnComplete([this] { EndXP(); });
    });
}

void MVLobby::EndXP() {
    xpObj->SetActive(false);
    _isShowingXP = false;
    sceneLoad = Clock::Time() - 1.5; // the next one follows at once
    if (!MVXPHandler::xpQueue.empty()) return;
    MVManagers::Backend().playerLoad->SetSavedPlayerProgression();
    MVManagers::Backend().playerLoad->UpdatePlayerDetails();
}

Routine MVLobby::CountDownXPIE(int amount, std::string title) {
    co_await Seconds{0.5};
    for (double start = Clock::Time(); Clock::Time() < start + 1.2; co_await NextFrame{}) {
        int left = int(float(amount) * (1 - float(Clock::Time() - start) / 1.5f));
        _xpText->SetText(FillText(XPAddText, left, title));
    }
    _xpText->SetText(FillText(XPAddText, 0, title));
}

// --- Things that move

void MVLobby::SetBlurOptimized(bool on) {
    constexpr float Strength = 7;
    _blurOptimized->SetEnabled(true);
    Tweens::Value(this, on ? 0 : Strength, on ? Strength : 0, 0.2f,
                  [this](float size) { _blurOptimized->size = size; })
        .With(Ease::QuadOut)
        .OnComplete([=, this] { _blurOptimized->SetEnabled(on); });
}

static void MoveBar(Object& bar, float y) {
    Tweens::Cancel(bar);
    Tweens::MoveLocal(bar, {0, y, 0}, 0.15f).With(y == 0 ? Ease::QuadOut : Ease::QuadIn);
}

void MVLobby::SetUpperAndLowerButtons(bool in) {
    SetUpperButtons(in);
    SetLowerButtons(in);
}

void MVLobby::SetUpperButtons(bool in) { MoveBar(*upperButtonsObj, in ? 0 : 600); }

void MVLobby::SetLowerButtons(bool in) {
    lobbyBackground->carNameAndTag->object->SetActive(in);
    if (!in) SetButtonHighlights();
    MoveBar(*lowerButtonsObj, in ? 0 : -650);
}

void MVLobby::Bttn_BurgerMenu() { SetBurgerMenu(!burgerObj->IsActive()); }

void MVLobby::SetBurgerMenu(bool isOpening) {
    Tweens::Cancel(*_burgerMenuImage);
    Tweens::Cancel(*burgerMenuObj);
    if (isOpening) {
        burgerObj->SetActive(true);
        burgerMenuObj->transform.SetLocalScale({0, 0, 1});
    }
    Tweens::Scale(*burgerMenuObj, isOpening, 0.05f).With(Ease::QuadOut);
    _burgerMenuImage->FadeTo(isOpening ? 0.4f : 0, 0.2f).OnComplete([=, this] {
        burgerObj->SetActive(isOpening);
    });
}

// --- Ways out

void MVLobby::ShowFeatureDisabled() {
    if (burgerObj->IsActive()) SetBurgerMenu(false);
    auto text = [](const char* key) { return LocalizationManager::GetLozalizedString(key); };
    MVMessage::ShowMessage(text("alpha_version"), text("feature_disabled"))
        .AddButton(text("ok"), {}, ButtonStyle::NORMAL)
        .SetMessageIcon(MessageIcons::ALPHA)
        .EnqeueMVMessageInstance();
}

void MVLobby::LoadLevel(SCENES scene) {
    if (MVMessage::IsShowingMessage()) return;
    TooltipsHandler::HideTooltips();
    std::string name(NameOf(scene));
    if (!Files::Exists("scenes/" + name + ".xml", Folders::BuiltIn())) return ShowFeatureDisabled();
    MVSceneloader::instance->LoadScene(scene);
}

void MVLobby::Bttn_CarList() { LoadLevel(SCENES::MVCarList); }
void MVLobby::Bttn_Camera() { LoadLevel(SCENES::MVCamera); }
void MVLobby::Bttn_RaceTokensAndMissions() { LoadLevel(SCENES::MVRaces); }
void MVLobby::Bttn_Settings() { LoadLevel(SCENES::MVSettings); }

void MVLobby::Bttn_Social() {
    if (MVManagers::Settings()->general_settings.enable_social)
        LoadLevel(SCENES::MVSocial);
    else
        ShowFeatureDisabled();
}

void MVLobby::Bttn_QuickRace() {
    if (MVManagers::Settings()->quickrace.isEnabled())
        lobbyBackground->JumpCurrentCar();
    else
        Bttn_RaceTokensAndMissions();
}

void MVLobby::Bttn_Shop() { ShowFeatureDisabled(); }
void MVLobby::Bttn_DriverProgression() { ShowFeatureDisabled(); }
void MVLobby::Bttn_Missions() { ShowFeatureDisabled(); }
void MVLobby::Bttn_Achievements() { ShowFeatureDisabled(); }
void MVLobby::Bttn_Announcements() { ShowFeatureDisabled(); }
void MVLobby::Bttn_Messages() { ShowFeatureDisabled(); }
