#include "game/backend/MVGameSparksAnalysis.h"
#include "services/Services.h"
#include "services/platform/Analytics.h"

void MVGameSparksAnalysis::FirebaseSetCurrentScreen(const std::string& screen) {
    Services::CrashReports().SetMetadata("screen", screen);
}
