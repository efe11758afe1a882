#include "tests/game/GameStatics.h"
#include "engine/render/screen/Quality.h"
#include "game/backend/account/KillSwitch.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/core/settings/MVGraphicsHandler.h"
#include "game/core/settings/MVLocalSettings.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/Track.h"
#include "game/outside/AppsFlyerInit.h"
#include "game/outside/FacebookHandler.h"
#include "game/outside/FirebaseInit.h"
#include "game/outside/SocialManager.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarWheelParticles.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/race_org/quick/MVQuickRace.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/shell/lobby/MVLobby.h"
#include "game/shell/news/PlayerMemory.h"
#include "game/shell/startup/MVFirstScene.h"
#include "game/social/MVSignin.h"
#include "game/ui/MVMessage.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/popups/PoliciesViewer.h"

static void ResetShell() {
    static const GameVersionHelper built = GameVersionHelper::GetVersionHelper();
    GameVersionHelper::GetVersionHelper() = built;
    MVManagers::IsQuitting = false;
    MVManagers::shouldReconnect = true;
    MVFirstScene::firstSceneLoaded = false;
    MVFirstScene::nextScene.clear();
    KillSwitch::playerBanned = nullptr;
    MVSceneloader::showBeta = true;
    MVMessage::canShowPlayerMessages = false;
    MVDebug::enableDebug = false;
    MVDebug::currentLogs = MVDebug::defaultLog;
    MVDebug::APIRequestCount = MVDebug::MessagesCount = 0;
    MVDebug::APIRequestDic.clear();
    MVDebug::messagesDic.clear();
}

static void ResetSettings() {
    LocalizationManager::currentLanguage = Language::EN;
    LocalizationManager::currentDistanceUnit = DistanceUnit::KM;
    MVLocalSettings::soundEffectVolume = MVLocalSettings::musicVolume = 1;
    MVLocalSettings::showSpeedometer = true;
    MVLocalSettings::disableShadows = false;
    MVGraphicsHandler::currentShadowMode = MVGraphicsHandler::ShadowMode::FAR;
    Quality::hasShadows = true;
    Quality::shadowDistance = 350;
    PoliciesViewer::IsShowingTerms = false;
}

static void ResetLogins() {
    MVSignin::shouldAutoSignInIfUserExists = true;
    SocialManager::currentSignInStatus = SocialManager::SocialSignInStatus::NONE;
    SocialManager::SocialIdentity.reset();
    FacebookHandler::PlayerFacebookUrl.clear();
    FirebaseInit::lastPlayerID.clear();
    AppsFlyerInit::IsAppsFlyerInitialized = false;
}

static void ResetScreens() {
    ShowACar::SetIsShowingCar(false);
    MVQuickRace::_lastSearch = 0;
    MVTimeHandler::clockFill = 0;
    MVTimeHandler::isClockFilling = true;
}

static void ResetRace() {
    using Race = DizivUzerController;
    Race::raceInProgress = Race::forceReverseRun = false;
    Race::currentRace = nullptr;
    Race::currentCar = nullptr;
    Race::currentRaceType = Race::RaceType::TESTDRIVE;
    Race::currentTrackKey = "city0";
    Race::currentTrackVariant = Track::currentTrackVariant = TrackVariant::Normal;
    CarWheelParticles::wheelParticleShadowColor = Color(1, 1, 1);
    MVRaceList::localTimes = nullptr;
    MVOnboarding::SetCurrentState(MVOnboarding::OnboardingState::DONE);
    MVOnboarding::onboardingRace_collected = true;
}

void ResetGameStatics() {
    PlayerMemory::ForgetStatics();
    ResetShell();
    ResetSettings();
    ResetLogins();
    ResetScreens();
    ResetRace();
}
