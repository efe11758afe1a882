#include "game/ui/MVMessage.h"
#include "engine/scene/Object.h"
#include "engine/scene/Tween.h"
#include "engine/ui/Text.h"

REGISTER_COMPONENT(MVMessage);

void MVMessage::OnCreated() {
    if (instance) return object->Destroy();
    instance = this;
    object->MakePersistent();
}

void MVMessage::SetIssue(bool set) {
    if (set == issueActive) return;
    issueActive = set;
    Tweens::Cancel(*issueObj);
    issueObj->SetActive(true);
    if (set) issueObj->transform.SetLocalScale(0);
    Tweens::Scale(*issueObj, float(set), 0.2f).Delay(0.25f).With(Ease::Spring).Unscaled().OnComplete([this] {
        issueObj->SetActive(issueActive);
        PulseIsseObj();
    });
    if (!set) HideIssueBar(0);
}

void MVMessage::PulseIsseObj() {
    if (!issueActive) return;
    Tweens::Scale(*issueObj, Vec3(0.9f, 1.2f, 1), 0.1f).With(Ease::Spring).Unscaled().OnComplete([this] {
        Tweens::Scale(*issueObj, 1, 0.2f).With(Ease::Spring).Unscaled().OnComplete([this] {
            Tweens::Call(issueObj.Get(), 1, [this] { PulseIsseObj(); }).Unscaled();
        });
    });
}

void MVMessage::SetIssueText(const std::string& text) { _issueText->SetText(text); }

void MVMessage::ShowIssueBar() {
    if (!issueActive) return;
    Tweens::Cancel(*issueBar);
    issueBar->SetActive(true);
    _issueText->object->transform.SetLocalScale(1.1f);
    Tweens::Scale(*_issueText->object, 1, 0.2f).With(Ease::QuadOut).Unscaled();
    Tweens::MoveAnchoredY(*issueBar, -120, 0.2f).With(Ease::Spring).Unscaled().OnComplete([this] {
        HideIssueBar(3.3f);
    });
}

void MVMessage::HideIssueBar(float delay) {
    Tweens::Cancel(*issueBar);
    Tweens::MoveAnchoredY(*issueBar, 150, 0.2f).Delay(delay).With(Ease::QuadIn).Unscaled().OnComplete([this] {
        issueBar->SetActive(false);
    });
}
