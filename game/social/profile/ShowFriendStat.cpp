#include "game/social/profile/ShowFriendStat.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "game/core/ExtensionMethods.h"
#include "game/core/localization/LocalizationManager.h"
#include <algorithm>

REGISTER_COMPONENT(ShowFriendStat);

std::string ShowFriendStat::Header() const { return Localized(Culture::Invariant().ToLower(NameOf(stat))); }

void ShowFriendStat::OnEnabled() { header_TMP->SetText(Header()); }

void ShowFriendStat::SetToStat(int value, float delay) {
    SetEmpty();
    header_TMP->SetText(ExtensionMethods::Capitalize(Header()));
    Tweens::Value(this, 0, 1, std::clamp(float(value) / 10, 0.1f, 1.0f),
                  [=, this](float share) { value_TMP->SetText(std::to_string(int(double(share) * value))); })
        .Delay(delay)
        .Unscaled()
        .OnComplete([this] {
            Tweens::Scale(*object, 1.15f, 0.1f).With(Ease::QuadIn).Unscaled();
            Tweens::Scale(*object, 1, 0.15f).Delay(0.1f).With(Ease::QuadOut).Unscaled();
        });
}

void ShowFriendStat::SetEmpty() {
    Tweens::CancelAll(*object);
    GetTransform().SetLocalScale(1);
    value_TMP->SetText("");
}
