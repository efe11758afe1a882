#include "game/outside/FirebaseInit.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/scene/Object.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/core/MVDebug.h"
#include "game/core/settings/GameVersionHelper.h"
#include "services/Services.h"
#include "services/platform/Analytics.h"

REGISTER_COMPONENT(FirebaseInit);

void FirebaseInit::OnCreated() {
    if (instance) return object->Destroy();
    instance = this;
    object->MakePersistent();
}

void FirebaseInit::OnStarted() {
    if (GameVersionHelper::GetVersionHelper().isDevelopment) return;
    Services::Analytics().CheckDependencies([](const std::string& status) {
        MainQueue::Post([status] {
            if (instance) instance->dependencyStatus = status;
            if (status != "Available")
                MVDebug::Log("Could not resolve all Firebase dependencies: " + status, MVLogType::FIREB,
                             true);
        });
    });
}

void FirebaseInit::SetAutoLogAppEvents(bool set) { Services::Analytics().SetCollection(set); }

void FirebaseInit::SetFirebaseSessionTimeout(int minutes) {
    Services::Analytics().SetSessionTimeout(minutes);
}

void FirebaseInit::CheckPlayerID(const std::string& playerID) {
    if (playerID.empty() || playerID == lastPlayerID) return;
    lastPlayerID = playerID;
    MVDebug::Log("Set the firebase ID " + playerID, MVLogType::FIREB);
    Services::Analytics().SetUserId(playerID);
    MVGameSparksAnalysis::SetPlayerId(playerID);
}
