#include "game/race_org/divisions/DivisionWheel.h"
#include "engine/core/time/Clock.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/effects/Particles.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/core/sound/SoundSource.h"
#include "game/visuals/cars/wheels/ModularWheel.h"
#include "game/visuals/items/InventoryItems.h"

REGISTER_COMPONENT(DivisionWheel);

static void SetOpacity(Renderer& renderer, float alpha) {
    Material& material = *renderer.OwnMaterial();
    material.SetColor(material.GetColor().WithAlpha(alpha));
}

void DivisionWheel::OnCreated() {
    _modularWheel->SetWheelmaterial(_modularWheel->sharedTireMaterial->Copy());
    _modularWheel->LoadFromAsset(*_wheelItem);
    camera->target =
        MakeAsset<RenderTexture>(RenderTexture::Settings{.name = "DivisionChange", .sizeFrom = Screen::Size});
}

void DivisionWheel::OnDisabled() { camera->target->Release(); }

void DivisionWheel::OnUpdate() { axle->transform.Turn(Right, -_rotatespeed * Clock::FrameTime()); }

AssetPtr<Texture> DivisionWheel::Play() {
    object->SetActive(true);
    _rotatespeed = 0;
    SetOpacity(*_wheelSpinRenderer, 0);
    SetOpacity(*_wheelBlurRenderer, 0);
    StopSmoke();
    Drop();
    Tweens::Call(this, 0.6f, [this] { SpinUp(); });
    Tweens::Call(this, 1.6f, [this] { RollAway(); });
    return camera->target.Shared();
}

void DivisionWheel::Drop() {
    Object &wheel = *_modolarWheelParent, &shadow = *_wheelShadowParent;
    wheel.transform.SetLocalPosition({0, 3, 0});
    wheel.transform.SetLocalScale(1);
    shadow.transform.SetLocalPosition(Vec3(0));
    shadow.transform.SetLocalScale({0, 1, 0});
    Tweens::MoveLocal(wheel, Vec3(0), 0.4f).Delay(0.15f).With(Ease::Spring).OnComplete([this] {
        _smokeParticleSystems.at(0)->Play();
        ss_Wheel->PlaySound();
        ss_Skid->PlaySound();
    });
    Tweens::Scale(shadow, 1, 0.4f).Delay(0.15f).With(Ease::Spring);
    Tweens::Scale(wheel, {1.1f, 0.8f, 1.1f}, 0.1f).Delay(0.3f).With(Ease::QuadIn);
    Tweens::Scale(wheel, 1, 0.2f).Delay(0.4f).With(Ease::QuadOut);
}

void DivisionWheel::SpinUp() {
    Tweens::Call(this, 0.05f, [this] { _smokeParticleSystems.at(1)->Play(); });
    Tweens::Value(this, 0, 1, 0.5f, [this](float share) {
        SetOpacity(*_wheelSpinRenderer, share);
        _rotatespeed = topRotateSpeed * share;
    }).With(Ease::QuadOut);
}

void DivisionWheel::RollAway() {
    for (auto& part : {_modolarWheelParent, _wheelShadowParent})
        Tweens::MoveLocal(*part, {6, 0, -6}, 0.5f).With(Ease::QuadIn);
    Tweens::Value(this, 0, 1, 0.3f, [this](float alpha) {
        SetOpacity(*_wheelBlurRenderer, alpha);
    }).With(Ease::QuadOut);
}

void DivisionWheel::Skip() {
    Tweens::Cancel(*this);
    StopSmoke();
    for (auto& part : {_modolarWheelParent, _wheelShadowParent}) {
        Tweens::Cancel(*part);
        Tweens::Scale(*part, 0, 0.2f).With(Ease::QuadOut);
    }
}

void DivisionWheel::StopSmoke() {
    for (auto& smoke : _smokeParticleSystems) smoke->StopEmitting();
}
