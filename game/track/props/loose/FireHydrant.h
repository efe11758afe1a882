#pragma once
#include "engine/core/math/Curve.h"
#include "game/track/props/loose/DizivUzerCollisionEvent.h"

// Water rises where a hydrant was knocked off.
class FireHydrant : public DizivUzerCollisionEvent {
protected:
    void ObjectHitBehaviour() override;

private:
    Curve SplashHeightOverTime; // 0 to 1
    Ref<Object> waterSplash;
    float lerpOverTime = 0.5f;

    SCENE_FIELDS(SplashHeightOverTime, waterSplash, lerpOverTime)
};
