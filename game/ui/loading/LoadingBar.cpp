#include "game/ui/loading/LoadingBar.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/ui/canvas/Mask.h"

REGISTER_COMPONENT(LoadingBar);

void LoadingBar::SetLoadingPercent(float fraction) {
    _loadingBarImage->GetRect().SetRightInset(Lerp(550.0f, 20.0f, fraction));
}

void LoadingBar::SetWaiting(bool set) {
    if (set == _waitingEnabled) return;
    _waitingEnabled = set;
    Get<Mask>()->SetEnabled(set);
    _waitingRT->SetActive(set);
    if (set) _waitingRT->GetRect().SetAnchoredPosition({10, 0});
}

void LoadingBar::OnUpdate() {
    if (!_waitingEnabled) return;
    RectTransform& stripe = _waitingRT->GetRect();
    float x = stripe.AnchoredPosition().x + 150 * Clock::UnscaledFrameTime();
    stripe.SetAnchoredPosition({x > 620 ? x - 200 : x, 0});
}
