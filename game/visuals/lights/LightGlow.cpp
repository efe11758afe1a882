#include "game/visuals/lights/LightGlow.h"
#include "engine/core/math/Random.h"
#include "engine/core/time/Clock.h"
#include "engine/render/Renderer.h"
#include "engine/render/light/Light.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/data/races/CurrentRace.h"

REGISTER_COMPONENT(LightGlow);

bool LightGlow::IsSpot() const { return light && light->kind == Light::Kind::Spot; }

void LightGlow::OnStarted() {
    currentTime += Random::Range(0.0f, randomTimeOffset);
    initialSize = GetTransform().LocalScale();
    renderer = Get<Renderer>();
    light = object->GetInChildren<Light>();
    if (light) {
        initialRange = light->range;
        initialIntensity = light->intensity;
    }
    if (coneShape) {
        initialConeScale = coneShape->transform.LocalScale();
        if (IsSpot()) initialAngle = light->spotAngle;
    }
    const CurrentRace* race = CurrentRace::instance;
    if (NegateOnFromBeginingOnReverse && race && race->IsReversedRun())
        isOnFromBeginning = !isOnFromBeginning;
    if (!isOnFromBeginning) TurnOff();
}

void LightGlow::OnUpdate() {
    currentTime += Clock::FrameTime() * Clock::TimeScale();
    if (currentTime <= randomTimeOffset) return;
    randomTimeOffset = -2;
    float passed = currentTime - lastTime;
    if (lightMode == SingleLightMode::flicker && passed > flickerCheckInterval) {
        lastTime = currentTime;
        if (Random::Range(0.0f, 1.0f) > flickerThreshold) status == LightStatus::On ? TurnOff() : TurnOn();
    }
    if (lightMode != SingleLightMode::timed) return;
    if (status == LightStatus::Off && passed > offTime) {
        lastTime = currentTime;
        TurnOn();
    } else if (status == LightStatus::On && passed > onTime) {
        lastTime = currentTime;
        TurnOff();
    }
}

void LightGlow::BeginSwitch(LightStatus newStatus) {
    status = newStatus;
    Tweens::Cancel(*this);
    if (light) Tweens::Cancel(*light);
}

void LightGlow::TurnOn() {
    if (status == LightStatus::TurningOn || status == LightStatus::On) return;
    onDark = {};
    BeginSwitch(LightStatus::TurningOn);
    if (coneShape) Tweens::Scale(*coneShape, initialConeScale, onOffTime);
    if (scaleGlowMesh) {
        Tweens::Scale(*object, initialSize, onOffTime);
        if (renderer) renderer->SetEnabled(true);
    }
    if (light) {
        light->object->SetActive(true);
        if (shouldScaleRange)
            Tweens::Value(light.Get(), smallestScale * initialRange, initialRange, onOffTime,
                          [this](float range) { light->range = range; });
        if (IsSpot()) {
            light->intensity = initialIntensity;
            Tweens::Value(light.Get(), 0, initialAngle, onOffTime,
                          [this](float angle) { light->spotAngle = angle; });
        }
    }
    Tweens::Call(this, onOffTime, [this] { status = LightStatus::On; });
}

void LightGlow::TurnOffAndInvoke(std::function<void()> callback) {
    if (!object->IsActiveInScene()) return;
    if (callback) onDark = std::move(callback);
    if (status == LightStatus::TurningOff) return;
    BeginSwitch(LightStatus::TurningOff);
    if (scaleGlowMesh) {
        Tweens::Scale(*object, initialSize * smallestScale, onOffTime);
        if (renderer) renderer->SetEnabled(false);
    }
    if (coneShape) Tweens::Scale(*coneShape, {0, initialConeScale.y, 0}, onOffTime * 0.8f);
    if (light) {
        if (shouldScaleRange)
            Tweens::Value(light.Get(), initialRange, smallestScale * initialRange, onOffTime,
                          [this](float range) { light->range = range; })
                .OnComplete([this] { light->object->SetActive(false); });
        if (IsSpot())
            Tweens::Value(light.Get(), initialAngle, 0, onOffTime, [this](float angle) {
                light->spotAngle = angle;
            }).OnComplete([this] { light->intensity = 0; });
    }
    Tweens::Call(this, onOffTime, [this] {
        if (onDark) std::exchange(onDark, {})();
        status = LightStatus::Off;
    });
}

void LightGlow::KillLight(std::function<void()> callback) {
    lightMode = SingleLightMode::constant;
    onOffTime *= 2;
    TurnOffAndInvoke(std::move(callback));
}
