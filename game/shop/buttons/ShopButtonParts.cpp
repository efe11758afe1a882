#include "game/shop/buttons/ShopButtonParts.h"
#include "engine/core/time/Clock.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/garage/widgets/LevelCircle.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/items/ItemLook.h"

REGISTER_COMPONENT(ShopButtonParts, ShopButton);

void ShopButtonParts::FollowPlayer() {
    levelCircle->SetToShopCar(uni_key, isPurchased ? 0 : amount, _instantiated && !isPurchased);
}

void ShopButtonParts::Bttn_ClickParts() {
    TooltipsHandler::ShowTooltip(Localized("your_parts"), *levelCircle->object)
        .SetAnchor(ToolTipAnchor::BUTTOM)
        .SetOffset(100)
        .SetFollowTargetPosition(true, false)
        .StartBriefly();
}

void ShopButtonParts::OnStarted() {
    _startTime = Clock::Time();
    ItemLook::ShowCarType(*carRawImage, uni_key);
}

void ShopButtonParts::OnUpdate() {
    if (_instantiated || Clock::Time() - _startTime <= 1) return;
    Object& ring = *levelCircle->object;
    float height = ring.transform.Position().y / float(Screen::Height());
    if (height <= 0.25f || height >= 0.75f) return;
    _instantiated = true;
    Vec3 size = ring.transform.LocalScale();
    Tweens::Scale(ring, size * 1.1f, 0.15f).With(Ease::QuadIn).OnComplete([&ring, size] {
        Tweens::Scale(ring, size, 0.2f).With(Ease::QuadOut);
    });
    levelCircle->SetShopFillEffect();
}
