#pragma once
#include "engine/scene/Component.h"

class Light;
class Renderer;

// A lamp that swells as it comes on. It burns steadily, flickers, or keeps time.
class LightGlow : public Component {
public:
    enum class SingleLightMode { constant, flicker, timed };
    enum class LightStatus { TurningOn, On, TurningOff, Off };

    SingleLightMode lightMode = SingleLightMode::constant;
    float smallestScale = 0.8f; // of the lamp that is off, and of its light's range

    LightStatus Status() const { return status; }
    void TurnOn();
    void TurnOff() { TurnOffAndInvoke({}); }
    void TurnOffAndInvoke(std::function<void()> callback);
    // For good, and slowly.
    void KillLight(std::function<void()> callback);

    void OnStarted() override;
    void OnUpdate() override;

private:
    bool IsSpot() const;
    // In place of a switch that is still under way.
    void BeginSwitch(LightStatus newStatus);

    bool isOnFromBeginning = true, NegateOnFromBeginingOnReverse = false;
    bool scaleGlowMesh = true, shouldScaleRange = true;
    Ref<Object> coneShape;
    float onOffTime = 0.1f;
    float randomTimeOffset = 0; // before it begins to flicker or to keep time
    float flickerThreshold = 0.2f, flickerCheckInterval = 0.5f;
    float onTime = 1, offTime = 1;

    Ref<Renderer> renderer;
    Ref<Light> light;
    LightStatus status = LightStatus::On;
    float currentTime = 0, lastTime = 0;
    Vec3 initialSize{1, 1, 1}, initialConeScale{1, 1, 1};
    float initialRange = 0, initialIntensity = 1, initialAngle = 0;
    std::function<void()> onDark;

    SCENE_FIELDS(lightMode, smallestScale, isOnFromBeginning, NegateOnFromBeginingOnReverse, scaleGlowMesh,
                 shouldScaleRange, coneShape, onOffTime, randomTimeOffset, flickerThreshold,
                 flickerCheckInterval, onTime, offTime)
    SCENE_OPERATIONS(TurnOn, TurnOff)
};
ENUM_NAMES(LightGlow::SingleLightMode, constant, flicker, timed)
