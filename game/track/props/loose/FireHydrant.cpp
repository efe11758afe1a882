#include "game/track/props/loose/FireHydrant.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"

REGISTER_COMPONENT(FireHydrant, DizivUzerCollisionEvent);

void FireHydrant::ObjectHitBehaviour() {
    auto rise = [this](float share) {
        waterSplash->transform.SetLocalScale({1, SplashHeightOverTime.At(share), 1});
    };
    rise(0);
    Tweens::Value(this, 0, 1, lerpOverTime, rise);
}
