#include "game/shell/lobby/Intro.h"
#include "engine/animation/Animator.h"
#include "engine/render/rig/Director.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/core/sound/SoundSource.h"
#include "game/shell/lobby/LobbyOnBoarding.h"

REGISTER_COMPONENT(Intro);

void Intro::OnStarted() {
    constexpr float CutsFor = 8;
    director = Director::Main();
    float defaultBlendTime = std::exchange(director->blendTime, 0);
    Tweens::Call(this, CutsFor, [=, this] { director->blendTime = defaultBlendTime; });
}

void Intro::ListenToNextCar() { onboardingLobby->FadeToVar(currentCar++); }

void Intro::PlayCountDown() {
    ListenToNextCar();
    ss_Countdown->PlaySound();
    ss_Camera->PlaySound();
}

void Intro::PlayPing() {
    ListenToNextCar();
    ss_Ping->PlaySound();
}

void Intro::DriveBy() { ss_Prelogo->PlaySound(); }
void Intro::PreLogo() { ss_Prelogo->PlaySound(); }

void Intro::ShowLogo() {
    ss_ShowLogo->PlaySound();
    ss_Prelogo->StopSound();
}

void Intro::CallIntroDone() {
    if (onboardingLobby) onboardingLobby->OnIntroDone();
}

void Intro::ZoomIn() {
    MVSoundManager::Play(&MVSoundManager::ss_Pop);
    MVSoundManager::Play(&MVSoundManager::ss_DriveCar);
    Get<Animator>()->SetEnabled(false);
    Tweens::Scale(*logo, 7.5f, 0.3f).With(Ease::QuadIn).OnComplete([this] {
        director->blendStyle = BlendStyle::Cut;
        object->SetActive(false);
    });
}
