#include "game/ui/resources/BonusPopup.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/Text.h"

REGISTER_COMPONENT(BonusPopup);

void BonusPopup::SetText(const std::string& text, int amount) {
    popip_text = text;
    popup_amount = amount;
    _popup_TMP->SetText(FillText(text, amount));
    Layout::Rebuild(*object);
}

void BonusPopup::PopIn(float delay) {
    object->transform.SetLocalScale(0);
    Tweens::Scale(*object, 1, 0.2f).Delay(delay).With(Ease::QuadInOut);
}

void BonusPopup::StartCountDown() {
    if (object->IsActiveInScene()) Start(CountDown());
}

Routine BonusPopup::CountDown() {
    constexpr float Length = 1.2f;
    co_await Seconds(0.5);
    for (float time = 0; time < Length; time += Clock::FrameTime()) {
        _popup_TMP->SetText(FillText(popip_text, int((1 - time / Length) * float(popup_amount))));
        co_await NextFrame{};
    }
    _popup_TMP->SetText(FillText(popip_text, 0));
}
