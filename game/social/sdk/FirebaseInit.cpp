#include "game/social/sdk/FirebaseInit.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/shell/MVDebug.h"
#include "services/Services.h"
#include "services/platform/Analytics.h"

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
