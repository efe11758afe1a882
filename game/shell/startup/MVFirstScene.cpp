#include "game/shell/startup/MVFirstScene.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/text/Text.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/outside/iOSPermissions.h"
#include "game/ui/loading/LoadingBar.h"

REGISTER_COMPONENT(MVFirstScene);

void MVFirstScene::OnStarted() {
    iOSPermissions::SkAdNetworkRegister();
    firstSceneLoaded = true;
    _loadingBar->SetLoadingPercent(0);
    _versionText->SetText(GameVersionHelper::GetVersionHelper().GetVersionString());
}

void MVFirstScene::OnUpdate() {
    if (!startUp || !LocalizationManager::instance->isReady) return;
    startUp = false;
    Start(LoadIE());
}

Routine MVFirstScene::LoadIE() {
    co_await NextFrame{};
    Scenes::Load(nextScene.empty() ? "MVSignUp" : std::exchange(nextScene, {}));
    float shown = 0;
    while (Scenes::IsLoading()) {
        // Smooth at first, true at the end.
        float progress = Scenes::Progress();
        shown = progress > 0.75f ? progress : Lerp(shown, progress, 2 * Clock::FrameTime());
        _loadingBar->SetLoadingPercent(shown);
        co_await NextFrame{};
    }
    _loadingBar->SetLoadingPercent(1);
}
