#include "game/ui/resources/XPBar.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVXPHandler.h"
#include "game/ui/resources/BonusPopup.h"
#include "game/ui/widgets/PlayerLevel.h"

REGISTER_COMPONENT(XPBar);

void XPBar::ShowXPBar(bool show) {
    if (show) {
        _playerLevel->SetToPlayer(MVManagers::MyPlayer());
    } else {
        for (auto& popup : _xpObjects)
            if (popup)
                Tweens::Scale(*popup, 0, 0.3f).With(Ease::Spring).OnComplete([&shrunk = *popup] {
                    shrunk.SetActive(false);
                });
    }
    Object& badge = *_playerLevelRT;
    if (!show && !badge.IsActive()) return; // else it would be seen sliding away
    badge.SetActive(true);
    Tweens::Cancel(badge);
    badge.GetRect().SetAnchoredPosition({0, show ? 150 : 0});
    Tweens::MoveAnchoredY(badge, show ? 0 : 150, 0.2f).With(Ease::QuadOut).OnComplete([&badge, show] {
        badge.SetActive(show);
    });
}

void XPBar::CreateXpObj(const std::string& text, int xp, float delay, const std::string& xpID,
                        float xpParentPos) {
    xpParent->GetRect().SetAnchoredPosition({0, xpParentPos});
    Object& made = popupTemplate->Instantiate(xpParent.Get());
    BonusPopup& popup = *made.Get<BonusPopup>();
    popup.PopIn(delay);
    MVSoundManager::Play(&MVSoundManager::ss_GainXP, delay);
    popup.SetText(text, xp);
    _xpObjects.emplace_back(&made);
    Tweens::Call(&made, delay + 1, [=, this, &popup] { CountUpXP(text, xp, popup, xpID); });
}

static constexpr std::pair Full(1.0f, 1.0f);

// Where the step's fill begins and ends.
static std::pair<float, float> FillBy(PlayerDriverProgressionLevel& progression, int xp) {
    float step = progression.StepXPAmount();
    bool isMostReached = progression.GetRawLevel() == 99 &&
                         progression.CurrentLevelXP() >= float(progression.progression.xp_to_next_level);
    if (progression.goneOverOnePercent || progression.AmountOfUnclaimedRewards() > 0) {
        progression.goneOverOnePercent = true;
        return Full;
    }
    if (step <= 0) return Full;
    float from = progression.CurrentStepPercentage(), to = from + float(xp) / step;
    if (to >= 1) progression.goneOverOnePercent = true;
    return isMostReached ? Full : std::pair(from, to);
}

void XPBar::CountUpXP(const std::string& text, int xp, BonusPopup& popup, const std::string& fromID) {
    MVSoundManager::Play(&MVSoundManager::ss_CountUpXP);
    // While the gain still waits: the fill is the one without it.
    auto player = MVManagers::MyPlayer();
    bool hasLevel = player && player->driver_progression; // not after a sign-out
    auto [from, to] = hasLevel ? FillBy(*player->driver_progression, xp) : Full;
    MVXPHandler::RemoveTempXP(fromID);
    popup.SetText(text, xp);
    Object& object = *popup.object;
    Tweens::Scale(object, 1, 0.2f)
        .With(Ease::Spring)
        .OnComplete([=, this, &popup, &object, from = from, to = to] {
            if (_playerLevel->object->IsActiveInScene()) _playerLevel->ChangeXPFromTo(from, to, 0);
            popup.StartCountDown();
            Tweens::Scale(object, 0, 0.3f).Delay(2).With(Ease::Spring).OnComplete([this, &popup] {
                RemovePopup(popup);
            });
        });
}

void XPBar::RemovePopup(BonusPopup& popup) {
    std::erase(_xpObjects, popup.object);
    popup.object->Destroy();
    if (!_xpObjects.empty()) return; // the last one does the rest

    if (_playerLevelRT->IsActive()) _playerLevel->SetToPlayer(); // the marks of the next reward
    if (MVXPHandler::HasTempXP()) return;
    PlayerLoad& load = *MVManagers::Backend().playerLoad;
    load.SetSavedPlayerProgression();
    load.UpdatePlayerDetails();
}
