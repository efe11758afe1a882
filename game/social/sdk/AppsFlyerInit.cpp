#include "game/social/sdk/AppsFlyerInit.h"
#include "services/Services.h"
#include "services/platform/Analytics.h"

void AppsFlyerInit::SetAppsFlyerSessionTimeout(int minutes) {
    if (IsAppsFlyerInitialized && minutes > 0)
        Services::Attribution().SetLeastTimeBetweenSessions(minutes * 60);
}
