#include "game/core/MVManagers.h"
#include "engine/core/Device.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Object.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/core/MVDebug.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/Configuration.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/core/settings/MVLocalSettings.h"
#include "game/data/collections/MVAccessoryManager.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/data/collections/MVAnnouncementManager.h"
#include "game/data/collections/MVDriverProgressionManager.h"
#include "game/data/collections/MVToolboxManager.h"
#include "game/data/collections/MVTrackManager.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/collections/MVVehiclePerformanceSettingsManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVMissionsManager.h"
#include "game/outside/NativeSettingsManager.h"
#include "game/outside/PushNotificationManager.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/ui/MVMessage.h"
#include "game/ui/loading/MVSceneloader.h"
#include "services/Services.h"
#include "services/platform/NativeHelpers.h"
#include "services/platform/RewardedVideos.h"

REGISTER_COMPONENT(MVManagers);

Ptr<GSPlayer> MVManagers::MyPlayer() {
    return instance && instance->mvGameSparksHandler ? instance->mvGameSparksHandler->myPlayer : nullptr;
}

bool MVManagers::IsPlayerLoaded() { return MyPlayer() && MyPlayer()->setFromGamesparks; }

Ptr<GameSparksMetaSettings> MVManagers::Settings() { return instance->mvGameSparksHandler->settings; }

void MVManagers::OnCreated() {
    if (instance) return object->Destroy();
    instance = this;
    object->MakePersistent();
    if (GameVersionHelper::GetVersionHelper().isDevelopment) Services::RewardedVideos().Validate();
    LoadPrefs();
    MVLocalSettings::LoadSettings();
    CreateManagers();
}

// They load what is stored at once, and some look up what those before them have.
void MVManagers::CreateManagers() {
    mvUnicarManager = Make<MVUnicarManager>();
    mvAchievementManager = Make<MVAchievementManager>();
    mvAccessoryManager = Make<MVAccessoryManager>();
    mvToolboxManager = Make<MVToolboxManager>();
    mvDriverProgressionManager = Make<MVDriverProgressionManager>();
    mvVehiclePerformanceSettingsManager = Make<MVVehiclePerformanceSettingsManager>();
    mvAnnouncementManager = Make<MVAnnouncementManager>();
    mvTrackManager = Make<MVTrackManager>();
    NativeSettingsManager = Make<::NativeSettingsManager>();
    PushNotificationManager = Make<::PushNotificationManager>();
    mvMissionsManager = Make<MVMissionsManager>();
}

void MVManagers::OnStarted() {
    mvGameSparksHandler->races->onRacesLoaded.Add(this, MVRaceList::MatchLocalTimes);
}

void MVManagers::OnUpdate() {
    if (shouldReconnect) CheckNetwork();
}

void MVManagers::CheckNetwork() {
    double now = Clock::RealSeconds();
    if (now > lastNetworkCheck + 1) {
        lastNetworkCheck = now;
        FollowConnection();
        if (MVMessage::instance) ShowIssue();
    }
    if (now > lastConnectionCheck + (mvGameSparksHandler->HasTimeouts() ? 1 : 60)) {
        lastConnectionCheck = now;
        if (currentNetworkState == NetworkState::AUTHENTICATED && mvGameSparksHandler->IsOnlineAndConnected())
            mvGameSparksHandler->CheckConnection();
    }
}

// Each step asks anew: what the one before has done may have changed the answer.
void MVManagers::FollowConnection() {
    MVGameSparksHandler& backend = *mvGameSparksHandler;
    if (currentNetworkState == NetworkState::NOT_CONNECTED) {
        if (!backend.IsOnlineAndConnected()) return;
        currentNetworkState = NetworkState::AUTHENTICATED;
    }
    if (!backend.IsOnlineAndConnected()) {
        currentNetworkState = NetworkState::DISCONNECTED;
        backend.ReconnectGameSparks();
    }
    if (currentNetworkState == NetworkState::DISCONNECTED && backend.IsOnlineAndConnected()) {
        currentNetworkState = NetworkState::AUTHENTICATED;
        backend.OnReconnect();
        onReconnect.Raise();
    }
}

void MVManagers::ShowIssue() {
    bool isOffline = Device::Reachability() == Device::Network::None;
    bool isDisconnected = currentNetworkState == NetworkState::DISCONNECTED;
    MVMessage::instance->SetIssue(isOffline || isDisconnected);
    if (isOffline)
        MVMessage::instance->SetIssueText(Localized("issue_no_internet"));
    else if (isDisconnected)
        MVMessage::instance->SetIssueText(Localized("issue_not_connected"));
}

void MVManagers::SetLoadingIcon(bool set) { MVSceneloader::instance->SetGenericLoading(set); }

void MVManagers::OpenFacebooklink(const std::string& link) {
    Services::NativeHelpers().OpenAddress(link.empty() ? Configuration::Get().socialPage : link);
}

void MVManagers::SavePrefs() { Preferences::SetInt("debug", MVDebug::enableDebug); }

void MVManagers::LoadPrefs() {
    MVDebug::enableDebug = Preferences::GetInt("debug", MVDebug::enableDebug) != 0;
}

void MVManagers::OnPaused(bool isPaused) {
    if (!PushNotificationManager) return;
    if (isPaused)
        PushNotificationManager->ScheduleAllLocalNotifications();
    else
        PushNotificationManager->ClearAllNotifications();
}

void MVManagers::OnFocus(bool hasFocus) {
    if (hasFocus)
        onReturnFromPause.Raise(Clock::RealSeconds() - leftAt);
    else
        leftAt = Clock::RealSeconds();
}

void MVManagers::OnQuit() { IsQuitting = true; }
