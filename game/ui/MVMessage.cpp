#include "game/ui/MVMessage.h"
#include "engine/core/Culture.h"
#include "engine/scene/Object.h"
#include "engine/scene/Template.h"
#include "engine/scene/Tween.h"
#include "engine/ui/text/Text.h"
#include "game/data/CarData.h"
#include <algorithm>

REGISTER_COMPONENT(MVMessage);

void MVMessage::OnCreated() {
    if (instance) return object->Destroy();
    instance = this;
    object->MakePersistent();
}

void MVMessageInstance::EnqeueMVMessageInstance() const {
    MVMessage::instance->EnqeueAMVMessageInstance(*this);
}

MVMessageInstance MVMessage::ShowMessage(const std::string& headline, const std::string& message) {
    MVMessageInstance instance;
    instance.headline = Culture::Current().ToUpper(headline);
    instance.message = message;
    return instance;
}

void MVMessage::ShowToolbox(const Ptr<Toolbox>& toolbox, std::function<void()> onPress, bool force) {
    MVMessageInstance message;
    toolbox->toolbox_id = std::clamp(toolbox->toolbox_id, 0, 6);
    message.toolbox = toolbox;
    message.toolboxOnPress = std::move(onPress);
    EnqeueAMVMessageInstance(message.SetForceMessage(force));
}

void MVMessage::EnqeueAMVMessageInstance(MVMessageInstance message) {
    message.messageID = ++messageIDCount;
    if (message.forceMessage)
        messageQueue.push_front(std::move(message));
    else
        messageQueue.push_back(std::move(message));
}

void MVMessage::HideMessageBackBttn() {
    if (messageQueue.empty()) return;
    MVMessageInstance message = std::move(messageQueue.front());
    messageQueue.pop_front();
    if (message.backOnPress) message.backOnPress();
}

bool MVMessage::HasMessagesWithKey(const std::string& key) const {
    return std::ranges::find(messageQueue, key, &MVMessageInstance::messageKey) != messageQueue.end();
}

void MVMessage::RemoveMessagesWithKey(const std::string& key) {
    std::erase_if(messageQueue, [&](auto& message) { return message.messageKey == key; });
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
