#include "game/visuals/decoration/OrganicLight.h"
#include "engine/core/math/Random.h"
#include "engine/core/time/Clock.h"
#include "engine/render/light/Light.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(OrganicLight);

void OrganicLight::OnStarted() {
    initialPosition = light->GetTransform().LocalPosition();
    SetTarget();
}

void OrganicLight::SetTargetRange() { targetRange = Random::Range(minimumRange, maximumRange); }

void OrganicLight::SetTarget() {
    SetTargetRange();
    targetPos = initialPosition + maximumPositionOffset * Random::Range(-1.0f, 1.0f);
}

void OrganicLight::OnUpdate() {
    currentTime += Clock::FrameTime() * Clock::TimeScale();
    if (currentTime > lerpTime) {
        currentTime = 0;
        SetTarget();
    }
    float share = lerpTime > 0 ? currentTime / lerpTime : 1;
    light->range = Lerp(light->range, targetRange, share);
    Transform& place = light->GetTransform();
    place.SetLocalPosition(Lerp(place.LocalPosition(), targetPos, share));
}
