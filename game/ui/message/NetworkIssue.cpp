/*
 * Runs a sign that stays while the issue lasts and a bar of text that closes by itself. Both live
 * in one strip, and whenever either is switched on or off MakeRoom sets the top margin anew. Each
 * new animation first cancels the one running on the same object, so a late callback cannot undo a
 * newer state.
 */
#include "game/ui/message/NetworkIssue.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/layout/SizeFitter.h"
#include "engine/ui/text/Text.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/shop/MVShop.h"

REGISTER_COMPONENT(NetworkIssue);

void NetworkIssue::SetIssue(bool set) {
    if (set == issueActive) return;
    issueActive = set;
    Tweens::Cancel(*issueObj);
    if (!set) HideIssueBar(0);
    // Cancelling above may have stopped a sign still waiting out its delay. If the connection
    // returns after 1 second of the 2 allowed in the shop, nothing was shown and nothing needs to
    // shrink.
    if (!set && !issueObj->IsActive()) return; // it was over before the sign came
    if (set) issueObj->transform.SetLocalScale(0);
    float delay =
        set && MVShop::IsShopActive() ? 2 : 0.25f; // a purchase may take the connection for a moment
    auto begin = [this] {
        issueObj->SetActive(true);
        MakeRoom();
    };
    auto end = [this] {
        issueObj->SetActive(issueActive);
        MakeRoom();
        PulseIsseObj();
    };
    Tweens::Scale(*issueObj, float(set), 0.2f)
        .Delay(delay)
        .With(Ease::Spring)
        .Unscaled()
        .OnStart(begin)
        .OnComplete(end);
}

void NetworkIssue::MakeRoom() {
    // The strip has to be switched first, as the margin follows its state: its height while sign
    // or bar is on, otherwise 0.
    strip->SetActive(issueObj->IsActive() || issueBar->IsActive());
    room.Set(strip->IsActive() ? strip->GetRect().Size().y : 0);
}

// Calls itself again after 0.1 + 0.2 + 1 seconds, and ends at the first call that finds the issue
// over.
void NetworkIssue::PulseIsseObj() {
    if (!issueActive) return;
    Tweens::Scale(*issueObj, Vec3(0.9f, 1.2f, 1), 0.1f).With(Ease::Spring).Unscaled().OnComplete([this] {
        Tweens::Scale(*issueObj, 1, 0.2f).With(Ease::Spring).Unscaled().OnComplete([this] {
            Tweens::Call(issueObj.Get(), 1, [this] { PulseIsseObj(); }).Unscaled();
        });
    });
}

void NetworkIssue::SetIssueText(const std::string& text) {
    // The exchange stores the new text and hands back the old, so the bar is rewritten only on a
    // change.
    if (std::exchange(issueText, text) != text) Write(text);
}

// On a narrow screen a long sentence gets smaller.
void NetworkIssue::Write(const std::string& text) {
    constexpr float SignAndGaps = 80;
    float room = strip->GetRect().Size().x - SignAndGaps;
    // Fitting is off while measuring, so the width is that of the full-size text. With a strip of
    // 400 the room is 320: a sentence of 350 is fitted into 320, while one of 250 lets the bar
    // take its width.
    _issueText->SetFits(false);
    _issueText->SetText(text);
    bool isLong = _issueText->TextWidth() > room;
    _issueText->SetFits(isLong);
    issueBar->Get<SizeFitter>()->SetFitsWidth(!isLong);
    if (isLong) issueBar->GetRect().SetWidth(room);
}

void NetworkIssue::ShowIssueBar(const std::string& text) {
    // With no issue there is nothing to explain, so only a text from the caller opens the bar.
    if (!issueActive && text.empty()) return;
    std::string issue = issueText.empty() ? Localized("issue_not_connected") : issueText;
    Write(text.empty() ? issue : text);
    Tweens::Cancel(*issueBar);
    issueBar->SetActive(true);
    MakeRoom();
    issueBar->transform.SetLocalScale(1.1f);
    Tweens::Scale(*issueBar, 1, 0.2f).With(Ease::QuadOut).Unscaled().OnComplete([this] {
        HideIssueBar(3.3f);
    });
}

void NetworkIssue::HideIssueBar(float delay) {
    Tweens::Cancel(*issueBar);
    Tweens::Scale(*issueBar, 0, 0.2f).Delay(delay).With(Ease::QuadIn).Unscaled().OnComplete([this] {
        issueBar->SetActive(false);
        MakeRoom();
    });
}
