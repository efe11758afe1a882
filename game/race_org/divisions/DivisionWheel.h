#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class Camera;
class ModularWheel;
class Particles;
class Renderer;
class SoundSource;
class Texture;
class WheelInventoryItem;

// The stage of the wheel that announces a new division: it drops, spins up and rolls away.
class DivisionWheel : public Component {
public:
    // Answers its picture, which is as large as the screen.
    AssetPtr<Texture> Play();
    void Skip();

    void OnCreated() override;
    void OnUpdate() override;
    void OnDisabled() override;

private:
    void Drop();
    void SpinUp();
    void RollAway();
    void StopSmoke();

    float _rotatespeed = 0; // degrees a second

    Ref<Camera> camera;
    Ref<Object> _modolarWheelParent, _wheelShadowParent, axle;
    Ref<ModularWheel> _modularWheel;
    AssetPtr<WheelInventoryItem> _wheelItem;
    Ref<Renderer> _wheelSpinRenderer, _wheelBlurRenderer;
    std::vector<Ref<Particles>> _smokeParticleSystems; // of the landing, and of the spin
    Ref<SoundSource> ss_Wheel, ss_Skid;
    float topRotateSpeed = 20;

    SCENE_FIELDS(camera, _modolarWheelParent, _wheelShadowParent, axle, _modularWheel, _wheelItem,
                 _wheelSpinRenderer, _wheelBlurRenderer, _smokeParticleSystems, ss_Wheel, ss_Skid,
                 topRotateSpeed)
};
