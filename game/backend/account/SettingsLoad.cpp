#include "game/backend/account/SettingsLoad.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/BackendSettings.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/collections/MVAccessoryManager.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/data/collections/MVAnnouncementManager.h"
#include "game/data/collections/MVDriverProgressionManager.h"
#include "game/data/collections/MVToolboxManager.h"
#include "game/data/collections/MVTrackManager.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/collections/MVVehiclePerformanceSettingsManager.h"
#include "game/outside/AppsFlyerInit.h"
#include "game/outside/FirebaseInit.h"

static constexpr float SecondsBetweenFetches = 0.4f;

bool SettingsLoad::IsUpToDate() {
    auto& hub = *MVManagers::instance;
    return hub.mvUnicarManager->IsUpToDate && hub.mvTrackManager->IsUpToDate &&
           hub.mvAccessoryManager->IsUpToDate && hub.mvToolboxManager->IsUpToDate &&
           hub.mvDriverProgressionManager->IsUpToDate && hub.mvAchievementManager->IsUpToDate &&
           hub.mvVehiclePerformanceSettingsManager->IsUpToDate;
}

void SettingsLoad::UpdateSettings() {
    if (backend.settings->setFromGamesparks && IsUpToDate()) return;
    backend.Send({.request = BackendEvents::get_settings(),
                  .operation = "UpdateSettings",
                  .onSuccess = [this](auto& answer) { OnSettings(answer.ScriptData()); }});
}

// Documents that can't be read change nothing, and are asked for again.
void SettingsLoad::OnSettings(const Json& data) {
    auto settings = Records::FromJson<GameSparksMetaSettings>(data["settings"]);
    auto versions = Records::FromJson<MetadataCollectionSettingsBackend>(data["settings_backend"]);
    if (!settings || !versions) return;
    settings->setFromGamesparks = true;
    backend.settings = settings;
    backend.backendSettingsForGameSparks = versions;
    CheckJsonVersions();
    int sessionTime = settings->general_settings.firebase_session_time;
    FirebaseInit::SetFirebaseSessionTimeout(sessionTime);
    AppsFlyerInit::SetAppsFlyerSessionTimeout(sessionTime);
}

// Hands a collection to its manager, which judges for itself whether it is newer.
template <class Manager, class Content>
static BackendCall Fetch(BackendRequest request, const char* operation, const Ptr<Manager>& manager,
                         void (Manager::*set)(int, Content)) {
    return {.request = std::move(request),
            .operation = operation,
            .onSuccess = [=](auto& answer) { Manager::TakeAnswer(*manager, set, answer.ScriptData()); },
            .errorLog = MVLogType::NONE};
}

void SettingsLoad::CheckJsonVersions() {
    using namespace BackendEvents;
    auto& hub = *MVManagers::instance;
    auto& versions = *backend.backendSettingsForGameSparks;
    if (LocalizationManager::instance)
        LocalizationManager::instance->CheckBackendLocalizationJsonVersions(
            backend.backendSettingsForGameSparks);
    hub.mvAnnouncementManager->CheckBackendAnnouncementJsonVersion(versions);

    int fetches = 0;
    auto check = [&](const auto& entry, const auto& manager, const BackendRequest& request,
                     const char* operation, auto set) {
        if (manager->CheckVersionUpToDate(versions.VersionOf(entry))) return;
        backend.WaitForThrottled([=, this] { backend.Send(Fetch(request, operation, manager, set)); },
                                 SecondsBetweenFetches * float(fetches++));
    };
    check(versions.DriverProgression, hub.mvDriverProgressionManager, get_driver_progression(),
          "GetDriverProgression", &MVDriverProgressionManager::SetDriverProgressionLevels);
    check(versions.VehiclePerformance, hub.mvVehiclePerformanceSettingsManager,
          get_settings_vehicleperformance(), "GetVehiclePerformanceSettings",
          &MVVehiclePerformanceSettingsManager::SetVehiclePerformanceSettings);
    check(versions.Toolboxes, hub.mvToolboxManager, get_toolboxes_content(1), "GetToolboxContent",
          &MVToolboxManager::SetToolboxes);
    check(versions.Unicars, hub.mvUnicarManager, get_unicars(), "GetUnicars", &MVUnicarManager::SetUnicars);
    check(versions.Accessories, hub.mvAccessoryManager, get_accessories(), "GetAccessories",
          &MVAccessoryManager::SetAccessories);
    check(versions.Achievements, hub.mvAchievementManager, get_achievements(), "GetAchievements",
          &MVAchievementManager::SetAchievements);
    check(versions.Tracks, hub.mvTrackManager, get_tracks(), "GetTracks", &MVTrackManager::SetTracks);
}
