#include "game/outside/AppsFlyerInit.h"
#include "engine/core/Log.h"
#include "engine/scene/Object.h"
#include "game/core/settings/GameVersionHelper.h"
#include "services/Services.h"
#include "services/platform/Analytics.h"

REGISTER_COMPONENT(AppsFlyerInit);

void AppsFlyerInit::OnCreated() {
    if (GameVersionHelper::GetVersionHelper().isDevelopment || IsAppsFlyerInitialized) return;
    Log::Plain("Starting AppsFlyer");
    Services::Attribution().Start();
    object->MakePersistent();
    IsAppsFlyerInitialized = true;
}

void AppsFlyerInit::SetAppsFlyerSessionTimeout(int minutes) {
    if (IsAppsFlyerInitialized && minutes > 0)
        Services::Attribution().SetLeastTimeBetweenSessions(minutes * 60);
}
