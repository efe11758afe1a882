#include "game/scanner/screen/CameraScannerAimation.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/math/Random.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/SoundSource.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"

REGISTER_COMPONENT(CameraScannerAimation);

static constexpr float _borderThresholdWidth = 80, _borderThresholdHeight = 200;
static constexpr float _moveTime = 0.21f, _holdTime = 0.375f, _rotationTime = 0.33f;
static constexpr float CenterMoveTime = _moveTime + _holdTime / 2;

void CameraScannerAimation::StartAnimation() {
    if (std::exchange(_inAnimation, true)) return;
    object->SetActive(true);
    StopMoves();
    _popCanvasGroup->SetAlpha(0);
    _popImage->transform.SetLocalScale(1);
    _slotsImage->SetColor(_slotsOrgImage->GetColor());
    _centerImage->SetColor(_centerOrgImage->GetColor());
    _slotsShadowImage->SetColor(_slotsShadowOrgImage->GetColor());
    for (Object* part : {_animationOuter.Get(), _animationCenter.Get()}) {
        part->transform.SetLocalScale(0);
        part->transform.SetPosition(originalButton->transform.Position());
    }
    _animationOuter->transform.SetLocalRotation(NoRotation);
    Start(WanderIE());
}

Routine CameraScannerAimation::WanderIE() {
    Tweens::Scale(*_animationOuter, 1, 0.2f).With(Ease::Spring);
    Tweens::Scale(*_animationCenter, 1, 0.2f).With(Ease::Spring).Delay(0.05f);
    co_await Seconds(0.25);
    float angle = Random::Range(0.0f, 180.0f) * Radians; // into the upper half
    Vec2 target = Vec2(std::cos(angle), std::sin(angle)) * std::sqrt(Random::Value()) * 200.0f;
    for (int direction = 1;; direction = -direction) {
        HopTo(target, float(direction * Random::Range(20, 30)));
        co_await Seconds(_moveTime + _holdTime);
        target = NextTarget(target);
    }
}

Vec2 CameraScannerAimation::NextTarget(Vec2 last) const {
    constexpr int Tries = 100; // a window may be too small for any hop
    Vec2 reach = _thisCanvas->GetRect().Size() - Vec2(_borderThresholdWidth, _borderThresholdHeight);
    for (int i = 0; i < Tries; ++i) {
        Vec2 target = Vec2(Random::Range(-reach.x, reach.x), Random::Range(-reach.y, reach.y)) / 2.0f;
        if (float way = glm::distance(last, target); way >= 250 && way <= 550) return target;
    }
    return last;
}

void CameraScannerAimation::HopTo(Vec2 target, float angle) {
    Tweens::MoveAnchored(*_animationOuter, target, _moveTime).With(_animationCurve);
    Tweens::MoveAnchored(*_animationCenter, target, CenterMoveTime).With(_animationCenterCurve);
    Tweens::Rotate(*_animationOuter, Euler({0, 0, angle}), _rotationTime)
        .With(_animationOvershootCurve)
        .Delay(0.26f);
}

void CameraScannerAimation::EndAnimationSucessfull(Ref<AudioSource> scanningSound, Vec2 endPoint) {
    EndAnimation();
    StopMoves();
    MVDebug::Log("Move to endpos (" + std::to_string(endPoint.x) + ", " + std::to_string(endPoint.y) + ")");
    HopTo(endPoint, 0);
    Object &outer = *_animationOuter, &center = *_animationCenter;
    // An answer may come before it has grown.
    for (Object* part : {&outer, &center}) Tweens::Scale(*part, 1, 0.2f).With(Ease::Spring);

    constexpr float Landing = CenterMoveTime;
    Tweens::Scale(center, 0.9f, 0.1f).With(Ease::QuadOut).Delay(Landing).OnStart([this, scanningSound] {
        if (scanningSound) scanningSound->Stop();
        SS_ScanDone->PlaySound();
    });
    Tweens::Scale(outer, 0.9f, 0.1f).With(Ease::QuadOut).Delay(Landing + 0.05f);
    Tweens::Scale(center, 1.4f, 0.2f).With(Ease::QuadOut).Delay(Landing + 0.1f).OnStart([this] { Flash(); });
    Tweens::Scale(outer, 2, 0.2f).With(Ease::QuadOut).Delay(Landing + 0.15f);
    Tweens::Scale(outer, 1.4f, 0.3f).With(Ease::Spring).Delay(Landing + 0.4f);
    Tweens::Rotate(outer, Euler({0, 0, 180}), 0.2f).With(Ease::QuadOut).Delay(Landing + 0.4f);
}

void CameraScannerAimation::Flash() {
    Tweens::Scale(*_popImage, 15, 0.5f);
    _popCanvasGroup->FadeTo(1, 0.15f).OnComplete([this] { _popCanvasGroup->FadeTo(0, 0.35f); });
    const ButtonColor& highlight = *MVManagers::instance->colorHandler->buttonColorHighlight;
    _slotsImage->ColorTo(highlight.baseColor, 0.3f).With(Ease::QuadOut);
    _centerImage->ColorTo(highlight.baseColor, 0.3f).With(Ease::QuadOut);
    _slotsShadowImage->ColorTo(highlight.shadowColor, 0.3f).With(Ease::QuadOut);
}

void CameraScannerAimation::EndAnimationError() {
    EndAnimation();
    StopMoves();
    Tweens::Scale(*_animationOuter, 0, 0.15f).With(Ease::QuadIn);
    Tweens::Scale(*_animationCenter, 0, 0.15f).With(Ease::QuadIn).Delay(0.05f).OnComplete([this] {
        DisableAimObject();
    });
}

void CameraScannerAimation::EndAnimation() {
    StopAll();
    _inAnimation = false;
}

void CameraScannerAimation::DisableAimObject() { object->SetActive(false); }

void CameraScannerAimation::StopMoves() {
    Tweens::Cancel(*_animationOuter);
    Tweens::Cancel(*_animationCenter);
}
