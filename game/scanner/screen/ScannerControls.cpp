#include "game/scanner/screen/ScannerControls.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/loading/MVSceneloader.h"

REGISTER_COMPONENT(ScannerControls);

void ScannerControls::SetScanButton(bool show) {
    Tweens::Cancel(*camera_bttn);
    if (show)
        Tweens::Scale(*camera_bttn, 1, 0.15f).With(Ease::Spring);
    else
        Tweens::Scale(*camera_bttn, 0, 0.2f);
}

void ScannerControls::SetUpperButtons(bool show) {
    Tweens::Cancel(*upperButtonsObj);
    Tweens::MoveAnchoredY(*upperButtonsObj, show ? 0 : 550, 0.15f).With(show ? Ease::QuadOut : Ease::QuadIn);
}

void ScannerControls::SetAll(bool show) {
    SetScanButton(show);
    SetUpperButtons(show);
    MVSceneloader::instance->ShowBackButton(show);
}

void ScannerControls::ShowErrorMessage(const std::string& text) {
    errorMessage->SetText(text);
    MVSoundManager::Play(&MVSoundManager::ss_PanelFadeIn);
    errorMessageObj->SetActive(true);
    Tweens::Cancel(*errorMessageObj);
    Tweens::Scale(*errorMessageObj, 1, 0.25f).With(Ease::Spring);
}

void ScannerControls::HideErrorMessage() {
    Tweens::Cancel(*errorMessageObj);
    Tweens::Scale(*errorMessageObj, Vec3(0.5f, 0, 0), 0.25f).With(Ease::QuadIn).OnComplete([this] {
        errorMessageObj->SetActive(false);
    });
}

void ScannerControls::PopReadMore(int count, float delay) {
    Image& ring = *readMoreRecttransform;
    Tweens::Cancel(ring);
    ring.object->SetActive(count < 3);
    if (count >= 3) return;
    auto spread = [&ring](float share) {
        ring.GetTransform().SetLocalScale(1 + 7 * share);
        ring.SetAlpha(0.8f * (1 - share));
    };
    spread(0);
    Tweens::Value(&ring, 0, 1, 1, spread).Delay(delay).With(Ease::QuadOut).OnComplete([this, count] {
        PopReadMore(count + 1, 0.25f);
    });
}

void ScannerControls::ShowTooltip(const std::string& text, float offset, std::optional<float> seconds) {
    auto tooltip = TooltipsHandler::ShowTooltip(text, *camera_bttn);
    if (seconds) tooltip.SetAutodisable(*seconds);
    tooltip.SetAnchor(ToolTipAnchor::TOP)
        .SetOffset(offset)
        .SetFollowTargetPosition(true, false)
        .SetDelay(0.5f)
        .Start();
}

void ScannerControls::TurnTo(DeviceOrientation orientation) {
    using enum DeviceOrientation;
    float angle = orientation == LandscapeLeft ? -90 : orientation == LandscapeRight ? 90 : 0;
    auto turn = [=](Object& thing) { Tweens::Rotate(thing, Euler({0, 0, angle}), 0.2f).With(Ease::QuadOut); };
    for (auto& thing : rotateObjects) turn(*thing);
    Tweens::MoveAnchoredX(*rotateObjects.at(0), orientation == Portrait ? 0 : 30, 0.2f).With(Ease::QuadOut);
    turn(MVMessage::instance->tooltipsHandler->ToolTipParentRT());
    turn(*MVSceneloader::instance->sceneLoaderBackBttn);
}

void ScannerControls::OnStarted() {
    RectTransform& back = MVSceneloader::instance->sceneLoaderBackBttn->GetRect();
    usualBackPlace = back.AnchoredPosition();
    back.SetAnchoredY(usualBackPlace->y - backButtonDrop);
}

void ScannerControls::OnDestroyed() {
    if (!usualBackPlace || !MVSceneloader::instance || !MVMessage::instance) return;
    Object& back = *MVSceneloader::instance->sceneLoaderBackBttn;
    Tweens::Cancel(back);
    back.transform.SetLocalRotation(NoRotation);
    back.GetRect().SetAnchoredPosition(*usualBackPlace);
    MVMessage::instance->tooltipsHandler->ResetRotation();
    TooltipsHandler::HideTooltips();
}
