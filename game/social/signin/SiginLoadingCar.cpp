#include "game/social/signin/SiginLoadingCar.h"
#include "engine/animation/Animator.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/Particles.h"
#include "engine/render/rig/VirtualCamera.h"
#include "engine/scene/Object.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/social/MVSignin.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarSpawner.h"
#include "game/visuals/cars/SpeceficCarInstance.h"

REGISTER_COMPONENT(SiginLoadingCar);

void SiginLoadingCar::OnStarted() {
    if (MVSignin::instance) MVSignin::instance->loadingCar = this;
    speceficCarInstance->SpawnCar([this](Car3DModel& car) { OnCarSpawned(car); });
}

void SiginLoadingCar::OnCarSpawned(Car3DModel& car) {
    car.SetRotateWheelsBasedOnDistance(false);
    if (_addWheelSmoke) CarSpawner::AddSmoke(car, _wheelSmokeColor);
    CarSpawner::AddWheelRotation(car, 10, _wheelRotation);
    // The smoke looks the same on every start.
    for (size_t i = 0; i < car.wheelParticles.size(); ++i) {
        Particles& smoke = *car.wheelParticles[i];
        smoke.Clear();
        smoke.SetSeed(int(i) + 1);
        smoke.Advance(0.01f);
        smoke.Play();
    }
    InstantiateRenderTexture();
    ResetVisuals();
}

void SiginLoadingCar::OnResized() {
    if (_signInRenderTexture) InstantiateRenderTexture();
}

void SiginLoadingCar::InstantiateRenderTexture() {
    if (!MVSignin::instance) return;
    constexpr int Height = 1334;
    int width = MVscreenresolutionHelper::IsTabletMode()
                    ? int(MVSignin::instance->signInCanvas->GetRect().Size().x)
                    : 1024;
    _signInRenderTexture = MakeAsset<RenderTexture>(
        RenderTexture::Settings{.width = width, .height = Height, .samples = 8, .name = "sign-in car"});
    TextureImage& image = *MVSignin::instance->signInRawImage;
    image.object->GetRect().SetSize({float(width), float(Height)});
    image.SetTexture(_signInRenderTexture.Shared());
    image.SetEnabled(true);
    _signInCamera->target = _signInRenderTexture;
    _signInCamera->SetEnabled(true);
}

void SiginLoadingCar::ResetVisuals() {
    if (!_landed) _animator->Trigger("Reset");
    _virtualCamera->noise = 0;
    for (auto& particles : _particleSystems) {
        particles->StopEmitting();
        particles->Clear();
        particles->Play();
    }
}

void SiginLoadingCar::MoveDownAnimator(std::function<void()> onLand) {
    _animator->Trigger("Land");
    // Smoke would hang over the road in single puffs when the car drives off.
    if (speceficCarInstance->Model())
        for (auto& smoke : speceficCarInstance->Model()->wheelParticles) smoke->StopEmitting();
    _onLand = std::move(onLand);
    _landed = true;
}

void SiginLoadingCar::AnimationOnLand() {
    if (_onLand) _onLand();
}

void SiginLoadingCar::SavePNGImage() {
    _signInCamera->Render();
    Log::Plain("Save image. " + std::to_string(_signInRenderTexture->Width()) + " " +
               std::to_string(_signInRenderTexture->Height()));
    Files::Write("GENERATED_signin_background.png", _signInRenderTexture->Read().EncodePng());
}
