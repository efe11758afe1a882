#include "game/scanner/reveal/FirstScanOfTheDay.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"

REGISTER_COMPONENT(FirstScanOfTheDay, BonusPopup);

void FirstScanOfTheDay::SetTheAmount(int amount, bool instant) {
    constexpr float Filled = 1.1f;
    for (int day = 0; day < toggles->ChildCount(); ++day) {
        Object& fill = toggles->Child(day).Child(0);
        Tweens::Cancel(fill);
        if (day < amount && !instant)
            Tweens::Scale(fill, Filled, 0.2f);
        else
            fill.transform.SetLocalScale(day < amount ? Filled : 0);
    }
}
