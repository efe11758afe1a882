#include "game/garage/profile/ProfileSheet.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/ui/Cover.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/TooltipsHandler.h"

REGISTER_COMPONENT(ProfileSheet);

static constexpr float HidesStage = 200; // so far up it lies where medals come in

void ProfileSheet::StopMoving() {
    firstScroll = false;
    StopAll();
    Tweens::Cancel(*scrollArea->object);
}

void ProfileSheet::PopIn() {
    StopMoving();
    Object& area = *scrollArea->object;
    area.GetRect().SetAnchoredPosition({0, -MVscreenresolutionHelper::LocalScreenHeight()});
    scrollArea->StopMovement();
    scrollArea->Content()->GetRect().SetAnchoredPosition({0, 0});
    Layout::Rebuild(*scrollArea->Content());
    Tweens::MoveAnchoredY(area, 0, 0.6f).Delay(0.2f).With(Ease::QuadOut).OnComplete([this] {
        firstScroll = true;
        if (object->IsActiveInScene()) Start(HintIE());
    });
}

Routine ProfileSheet::HintIE() {
    struct Hop {
        float height, seconds;
    };
    static constexpr Hop hops[] = {{40, 0.3f}, {0, 0.2f}, {20, 0.2f}, {0, 0.1f}};
    for (;;) {
        co_await Seconds(3.5);
        if (TooltipsHandler::IsShowingTooltip()) continue; // it would lag behind
        for (Hop hop : hops) {
            Tweens::MoveAnchoredY(*scrollArea->object, hop.height, hop.seconds)
                .With(hop.height > 0 ? Ease::QuadOut : Ease::QuadIn);
            co_await Seconds(hop.seconds);
        }
    }
}

float ProfileSheet::Scrolled() const { return scrollArea->Content()->GetRect().AnchoredPosition().y; }

void ProfileSheet::OnScroll() {
    bool isByPlayer = !Input::Touches().empty() || Scrolled() > 1; // a mouse wheel is no touch
    if (!firstScroll || !isByPlayer) return;
    StopMoving();
    Tweens::MoveAnchoredY(*scrollArea->object, 0, 0.2f).With(Ease::QuadIn);
}

void ProfileSheet::OnUpdate() {
    float gone = MVscreenresolutionHelper::LocalScreenHeight() / 2 + 50;
    _backgroundFadeOnScroll->SetAlpha(Clamp01((gone - Scrolled()) * 0.005f));
    scrollArea->Get<Cover>()->SetEnabled(Scrolled() > HidesStage);
}

void ProfileSheet::SetShareOut(float share) {
    _backgroundContentRT->GetRect().SetAnchoredY(share * 1500);
    _baseContentRT->GetRect().SetAnchoredY(share * -1500);
}

void ProfileSheet::SetShown(bool shown) {
    _backgroundContentRT->SetActive(shown);
    _baseContentRT->SetActive(shown);
}

void ProfileSheet::MoveOutUI() {
    StopMoving();
    scrollArea->object->GetRect().SetAnchoredPosition({0, 0});
    Tweens::Cancel(*this);
    Tweens::Value(this, 0, 1, 0.3f, [this](float share) { SetShareOut(share); })
        .With(Ease::QuadIn)
        .OnComplete([this] { SetShown(false); });
}

void ProfileSheet::MoveInUI() {
    Tweens::Cancel(*this);
    SetShown(true);
    Tweens::Value(this, 1, 0, 0.5f, [this](float share) { SetShareOut(share); }).With(Ease::QuadOut);
}
