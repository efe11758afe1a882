#include "game/shell/lobby/MVLobby.h"
#include "engine/core/time/Clock.h"
#include "engine/render/effects/Effects.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/CarRequests.h"
#include "game/backend/actions/InboxRequests.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/backend/actions/ShopRequests.h"
#include "game/backend/actions/SocialRequests.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/settings/MVGraphicsHandler.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVXPHandler.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/RaceGroup.h"
#include "game/data/races/Track.h"
#include "game/progression/achievements/ShowAchievements.h"
#include "game/progression/levels/DriverProgression.h"
#include "game/progression/levels/PlayerLevelUp.h"
#include "game/progression/missions/MVShowMissions.h"
#include "game/race_org/divisions/RaceHelpers.h"
#include "game/race_org/quick/MVQuickRace.h"
#include "game/scanner/reveal/ShowScannedCar.h"
#include "game/shell/lobby/BurgerMenu.h"
#include "game/shell/lobby/LobbyBackground.h"
#include "game/shell/lobby/LobbyHighlights.h"
#include "game/shell/lobby/LobbyXPPopup.h"
#include "game/shop/MVShop.h"
#include "game/ui/Cover.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/ButtonHold.h"
#include "game/ui/loading/CustomLoadScreen.h"
#include "game/ui/message/FeatureDisabled.h"
#include "game/ui/pages/SwipeController.h"
#include "game/ui/widgets/PlayerLevel.h"
#include "game/ui/widgets/SetToGrayscale.h"

REGISTER_COMPONENT(MVLobby);

using OnboardingState = MVOnboarding::OnboardingState;

static bool IsOnboarding() { return MVOnboarding::GetCurrentState() != OnboardingState::DONE; }

void MVLobby::OnCreated() { instance = this; }

// A gain whose bar was left unseen in another scene would hold the player's XP back.
static void CountUnseenXP() {
    if (!MVXPHandler::HasTempXP() || !MVXPHandler::xpQueue.empty()) return;
    PlayerLoad& load = *MVManagers::Backend().playerLoad;
    load.SetSavedPlayerProgression();
    load.UpdatePlayerDetails();
}

void MVLobby::OnStarted() {
    sceneLoad = Clock::Time();
    Clock::SetTimeScale(1);
    Track::SetCurrentTrackVariant(TrackVariant::Normal);
    FollowPanels();
    Bttn_AlphaVersion();
    MVMessage::canShowPlayerMessages = true;
    SetPlayerLevelCircle();
    highlights->SetButtonHighlights();
    highlights->SetAnnouncementHighlight();
    highlights->SetExternalAuthenticationHighlight();
    FollowNews();
    Start(WaitForPlayer());
    MVManagers::instance->mvGraphicsHandler->SetGraphicsBasedOnTier();
    MVGraphicsHandler::SetShadowDistance(MVGraphicsHandler::ShadowMode::NEAR);
    CountUnseenXP();
}

void MVLobby::FollowPanels() {
    showMissions->onSetMissionScreen.Add(this, [this](bool open) { OnSetMissionsScreen(open); });
    announcementsObj->onSetAnnouncementsScreen.Add(this, [this](bool open) { OnSetInbox(open); });
    quickRace->onSearch.Add(this, [this](bool isSearching) { SetUpperAndLowerButtons(!isSearching); });
    driverProgression->onLeft.Add(this, [this] { highlights->SetDriverProgressionHighlight(false); });
    ShowScannedCar::onClosed.Add(this, [this] { AfterScannedCar(); });
    PlayerLevelUp& levelUp = *MVMessage::instance->_playerLevelUp->Get<PlayerLevelUp>();
    levelUp.onLevelShown.Add(this, [this] { Bttn_DriverProgression(); });
    auto showWhatWaits = [this] { highlights->SetButtonHighlights(); };
    if (ShowAchievements::instance) ShowAchievements::instance->onSeen.Add(this, showWhatWaits);
    if (MVShop::instance) MVShop::instance->onClosed.Add(this, showWhatWaits);
}

void MVLobby::FollowNews() {
    MVGameSparksHandler& backend = MVManagers::Backend();
    backend.playerLoad->onRecord.Add(this, [this] {
        SetPlayerName();
        highlights->SetExternalAuthenticationHighlight();
    });
    backend.playerLoad->onLoaded.Add(this, [this] { SetPlayerName(); });
    backend.playerLoad->onProgressionShown.Add(this, [this] { SetPlayerLevelCircle(); });
    backend.cars->onCarsLoaded.Add(this, [this] { SetFavCar(); });
    backend.races->onRacesLoaded.Add(this, [this] { highlights->SetButtonHighlights(); });
    backend.social->onFriendsLoaded.Add(this, [this] { highlights->SetSocialHighlights(); });
    backend.inbox->onMessagesLoaded.Add(this, [this](bool) { highlights->SetAnnouncementHighlight(); });
    // What would have told of closed races was lost with the connection.
    MVManagers::instance->onReconnect.Add(this, [] { MVManagers::Backend().races->RenewList(); });
}

void MVLobby::Bttn_AlphaVersion() {
    MVSceneloader::showBeta = false;
    MVOnboarding::AdvanceTheOnboarding(OnboardingState::STARTUP);
}

Routine MVLobby::WaitForPlayer() {
    co_await Until{MVManagers::IsPlayerLoaded};
    SetPlayerLevelCircle();
    highlights->SetButtonHighlights();
    StartupandMoveGraphics();
    SetRacesLoadColor();
    ShowLevelUp();
    Ptr<GSPlayer> player = MVManagers::MyPlayer();
    MVDebug::SetToolbarHeader("Player: " + player->PlayerDisplayName(), "player", player->player_id);

    co_await Until{[] { return MVManagers::Settings()->setFromGamesparks; }};
    quickRace->object->SetActive(!IsOnboarding() && MVManagers::Settings()->quickrace.isEnabled());
    quickRace->SetQuickRaceVisuals();
    co_await Until{[] { return !MVCarHandler::playerCarlist.empty(); }};
    SetFavCar();
}

void MVLobby::StartupandMoveGraphics() {
    MVGameSparksHandler& backend = MVManagers::Backend();
    const GameSparksMetaSettings& settings = *backend.settings;
    menuButtons.at(Shop)->Get<SetToGrayscale>()->SetToGrayScale(!settings.general_settings.enable_shop);
    menuButtons.at(Social)->Get<SetToGrayscale>()->SetToGrayScale(!settings.general_settings.enable_social);
    if (IsOnboarding()) return lobbyBackground->ShowOnBoarding();
    MVSceneloader::instance->MoveGraphics();
    if (backend.races->PlayerRaceList().size() <= 1)
        Tweens::Call(this, 1, [] { MVManagers::Backend().races->RenewList(); });
    if (backend.shop->IsOld()) Tweens::Call(this, 2, [] { MVManagers::Backend().shop->GetShopInventory(); });
}

void MVLobby::SetUsableButtons(Usable usable) {
    onboardingHideAll->SetActive(usable == Usable::None);
    onboardingHideAllButCamera->SetActive(usable == Usable::OnlyCamera);
    for (MenuButton button : {CarList, Races, Social, Shop})
        menuButtons.at(button)->SetInteractable(usable == Usable::All);
    menuButtons.at(Camera)->SetInteractable(usable != Usable::None);
}

void MVLobby::SetRacesLoadColor() {
    _racesLoadBackgroundImage->SetColor(RaceGroup::OfRank(RaceHelpers::MyRank()).raceGroupColor);
}

// False when no level waits to be celebrated, or the splash is there already.
bool MVLobby::ShowLevelUp() {
    auto& progression = MVManagers::MyPlayer()->driver_progression;
    Object& splash = *MVMessage::instance->_playerLevelUp;
    if (!progression || progression->unclaimedLevelRewards.empty()) return false;
    if (splash.IsActive()) return false;
    splash.Get<PlayerLevelUp>()->ShowLevelUp(progression->GetLevel(), progression->GetLevel() + 1);
    highlights->ClearMenuNotification();
    return true;
}

// --- What the buttons tell

void MVLobby::SetPlayerName() {
    if (!MVGameSparksHandler::IsGameSparksAuthenticated()) return;
    SetPlayerLevelCircle();
    highlights->SetButtonHighlights();
}

void MVLobby::SetPlayerLevelCircle() {
    if (MVManagers::IsPlayerLoaded() && !xpPopup->IsShowing()) playerLevel->SetToPlayer();
}

void MVLobby::SetFavCar() {
    if (!IsOnboarding()) lobbyBackground->CreateCars();
}

void MVLobby::OnAnnouncementsChanged() {
    highlights->SetAnnouncementHighlight();
    announcementsObj->OnAnnouncementsChanged();
}

// Gains of XP are shown one after the other, while nothing else is.
void MVLobby::OnUpdate() {
    constexpr double Pause = 1.5;
    if (MVXPHandler::xpQueue.empty() || xpPopup->IsShowing() || Clock::Time() <= sceneLoad + Pause) return;
    if (!MVManagers::IsPlayerLoaded() || !MVManagers::Backend().GameSparksReady()) return;
    if (!Cover::IsAny()) xpPopup->ShowNextXP();
}

// --- Things that move

void MVLobby::SetBlurOptimized(bool on) {
    constexpr float Strength = 7;
    _blurOptimized->SetEnabled(true);
    _blurOptimized->standsStill = false;
    Tweens::Cancel(*_blurOptimized);
    Tweens::Value(_blurOptimized.Get(), on ? 0 : Strength, on ? Strength : 0, 0.2f,
                  [this](float size) { _blurOptimized->size = size; })
        .With(Ease::QuadOut)
        .OnComplete([=, this] {
            _blurOptimized->SetEnabled(on);
            _blurOptimized->standsStill = on;
        });
}

static void MoveBar(Object& bar, float y) {
    Tweens::Cancel(bar);
    Tweens::MoveLocal(bar, {0, y, 0}, 0.15f).With(y == 0 ? Ease::QuadOut : Ease::QuadIn);
}

void MVLobby::SetUpperAndLowerButtons(bool in) {
    SetUpperButtons(in);
    SetLowerButtons(in);
}

void MVLobby::SetUpperButtons(bool in) {
    if (!in) highlights->SetButtonHighlights();
    MoveBar(*upperButtonsObj, in ? 0 : 600);
}

void MVLobby::SetLowerButtons(bool in) {
    lobbyBackground->ShowNameTag(in);
    if (!in) highlights->SetButtonHighlights();
    MoveBar(*lowerButtonsObj, in ? 0 : -650);
}

void MVLobby::OnSetMissionsScreen(bool open) {
    SetBlurOptimized(open);
    quickRace->ShowQuickRaceButton(!open);
    SetUpperAndLowerButtons(!open);
    if (!open) highlights->SetButtonHighlights();
}

void MVLobby::OnSetInbox(bool open) {
    SetBlurOptimized(open);
    quickRace->ShowQuickRaceButton(!open);
    SetUpperAndLowerButtons(!open);
    if (!open) highlights->SetAnnouncementHighlight();
}

void MVLobby::AfterScannedCar() {
    lobbyBackground->object->SetActive(true);
    lobbyBackground->ForceCameraPos();
    SetUpperAndLowerButtons(true);
}

// --- Panels

bool MVLobby::IsShowingMissions() const { return showMissions->IsShowingMissions(); }

static bool IsPanelOpen() { return Cover::IsAny(Cover::Kind::PANEL) || Cover::IsAny(Cover::Kind::TASK); }

void MVLobby::Bttn_BurgerMenu() {
    if (burgerObj->IsOpen())
        burgerObj->Hide();
    else
        burgerObj->Show();
}

void MVLobby::Bttn_DriverProgression() {
    bool isOther = IsPanelOpen() && !driverProgression->object->IsActive();
    if (isOther || burgerObj->IsOpen()) return;
    highlights->ClearMenuNotification();
    if (!ShowLevelUp()) driverProgression->ShowDriverProgression();
}

void MVLobby::Bttn_Missions() {
    if (IsPanelOpen() || burgerObj->IsOpen()) return;
    TooltipsHandler::HideTooltips();
    showMissions->SetMissionsScreen(true);
}

void MVLobby::Bttn_Achievements() {
    if (!MVManagers::Settings()->achievements.isEnabled() || IsPanelOpen()) return;
    TooltipsHandler::HideTooltips();
    burgerObj->Hide();
    MVMessage::instance->ShowMyAchievements();
}

void MVLobby::OpenInbox(MVShowAnnouncements::AnnouncementScreens tab) {
    if (IsPanelOpen()) return;
    TooltipsHandler::HideTooltips();
    highlights->SetAnnouncementHighlight();
    announcementsObj->SetAnnouncementsScreen(true, tab);
    burgerObj->Hide();
}

// --- Ways out

void MVLobby::LoadLevel(SCENES scene, CustomLoadScreen* loadScreen) {
    TooltipsHandler::HideTooltips();
    MVSceneloader::instance->LoadScene(scene, true, loadScreen);
}

void MVLobby::Bttn_CarList() { LoadLevel(SCENES::MVCarList, customLoadScreens.at(ToCarList).Get()); }

void MVLobby::Bttn_Camera() {
    if (!IsOnboarding()) LoadLevel(SCENES::MVCamera, customLoadScreens.at(ToCamera).Get());
}

void MVLobby::Bttn_RaceTokensAndMissions() {
    if (!IsOnboarding()) LoadLevel(SCENES::MVRaces, customLoadScreens.at(ToRaces).Get());
}

void MVLobby::Bttn_Settings() {
    if (!IsOnboarding()) LoadLevel(SCENES::MVSettings, nullptr);
}

void MVLobby::Bttn_Social() {
    if (IsOnboarding()) return;
    if (!MVManagers::Settings()->general_settings.enable_social) return FeatureDisabled::Show();
    LoadLevel(SCENES::MVSocial, customLoadScreens.at(ToSocial).Get());
}

void MVLobby::Bttn_Shop() {
    if (IsOnboarding()) return;
    if (!MVManagers::Settings()->general_settings.enable_shop) return FeatureDisabled::Show();
    MVShop::ShowMVShop("lobby");
}

void MVLobby::Bttn_QuickRace() {
    if (MVManagers::Settings()->quickrace.isEnabled())
        lobbyBackground->JumpCurrentCar();
    else if (!lobbyBackground->swipeController->IsInSwipe())
        Bttn_RaceTokensAndMissions();
}
