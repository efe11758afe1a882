#pragma once
#include "engine/core/math/Curve.h"
#include "engine/scene/Component.h"

class AudioSource;
class CanvasGroup;
class Image;
class SoundSource;

// The reticle that leaves the scan button, and searches the photo until the answer comes.
class CameraScannerAimation : public Component {
public:
    void StartAnimation();
    // It lands on the point and stays. The sound, if there is one, ends as it lands.
    void EndAnimationSucessfull(Ref<AudioSource> scanningSound, Vec2 endPoint);
    void EndAnimationError();
    void EndAnimation();
    void DisableAimObject();

private:
    Routine WanderIE();
    Vec2 NextTarget(Vec2 last) const;
    void HopTo(Vec2 target, float angle);
    void Flash();
    void StopMoves();

    Ref<Object> _animationOuter, _animationCenter, originalButton, _popImage, _thisCanvas;
    Ref<CanvasGroup> _popCanvasGroup;
    Curve _animationCurve, _animationCenterCurve, _animationOvershootCurve;
    Ref<Image> _slotsImage, _centerImage, _slotsShadowImage;
    Ref<Image> _slotsOrgImage, _centerOrgImage, _slotsShadowOrgImage; // lend their colours
    Ref<SoundSource> SS_ScanDone;

    bool _inAnimation = false;

    SCENE_FIELDS(_animationOuter, _animationCenter, originalButton, _popImage, _thisCanvas, _popCanvasGroup,
                 _animationCurve, _animationCenterCurve, _animationOvershootCurve, _slotsImage, _centerImage,
                 _slotsShadowImage, _slotsOrgImage, _centerOrgImage, _slotsShadowOrgImage, SS_ScanDone)
};
