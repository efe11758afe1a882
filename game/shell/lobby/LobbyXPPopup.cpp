#include "game/shell/lobby/LobbyXPPopup.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/Text.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVXPHandler.h"
#include "game/ui/widgets/PlayerLevel.h"

REGISTER_COMPONENT(LobbyXPPopup);

static constexpr const char* XPAddText = "+{0}XP {1}";

void LobbyXPPopup::ShowNextXP() {
    auto [title, amount] = MVXPHandler::xpQueue.front();
    MVSoundManager::Play(&MVSoundManager::ss_CountUpXP);
    _isShowingXP = true;

    PlayerDriverProgressionLevel& progression = *MVManagers::MyPlayer()->driver_progression;
    float step = progression.StepXPAmount(), from = 1, to = 1;
    if (step > 0 && !progression.ShouldHighlight()) {
        from = progression.CurrentStepPercentage(); // without the gain, as long as that is in the queue
        to = from + float(amount) / step;
    }
    if (to >= 1) progression.goneOverOnePercent = true;
    MVXPHandler::xpQueue.pop_front();

    SetText(amount, title);
    xpObj->SetActive(true);
    Layout::Rebuild(*xpObj);
    Tweens::Scale(*xpObj, 1, 0.2f).With(Ease::Spring).OnComplete([=, this] {
        playerLevel->ChangeXPFromTo(from, to, 0);
        Start(CountDownXPIE(amount, title));
        Tweens::Scale(*xpObj, 0, 0.3f).Delay(2).With(Ease::Spring).OnComplete([this] { End(); });
    });
}

Routine LobbyXPPopup::CountDownXPIE(int amount, std::string title) {
    co_await Seconds{0.5};
    for (double start = Clock::Time(); Clock::Time() < start + 1.2; co_await NextFrame{})
        SetText(int(amount * (1 - (Clock::Time() - start) / 1.5)), title);
    SetText(0, title);
}

void LobbyXPPopup::SetText(int amount, const std::string& title) {
    _xpText->SetText(FillText(XPAddText, amount, title));
}

void LobbyXPPopup::End() {
    xpObj->SetActive(false);
    _isShowingXP = false;
    if (!MVXPHandler::xpQueue.empty()) return;
    PlayerLoad& load = *MVManagers::Backend().playerLoad;
    load.SetSavedPlayerProgression();
    load.UpdatePlayerDetails();
}
