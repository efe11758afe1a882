#include "game/backend/BackendEvents.h"
#include "game/core/settings/GameVersionHelper.h"

BackendRequest StartBackendEvent(const char* code) {
    const GameVersionHelper& version = GameVersionHelper::GetVersionHelper();
    BackendRequest request("LogEventRequest");
    request.data = {{"appver", version.buildNumber},
                    {"appvermajor", version.gameVersionMajor},
                    {"appverminor", version.gameVersionMinor},
                    {"appverpatch", version.gameVersionPatch},
                    {"eventKey", code}};
    return request;
}
