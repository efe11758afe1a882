#include "game/progression/levels/track/DriverProgressionButtonsParent.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/Image.h"
#include "game/progression/levels/track/TrackPlan.h"

REGISTER_COMPONENT(DriverProgressionButtonsParent);

void DriverProgressionButtonsParent::SetLineIndex(int lineIndex) {
    _lineIndex = lineIndex;
    object->GetRect().SetAnchoredY(-TrackPlan::LineHeight * float(lineIndex));
    bridge->object->SetActive(lineIndex > 0);
    if (lineIndex == 0) return;
    RectTransform& place = bridge->object->GetRect();
    float reach = std::abs(place.AnchoredPosition().x);
    place.SetAnchoredX(lineIndex == 2 ? reach : -reach);
    SetBarToFillPercent(2 * reach);
}

void DriverProgressionButtonsParent::SetBarToFillPercent(float width) {
    RectTransform& bar = _barImage->object->GetRect();
    bar.SetWidth(width);
    bar.SetAnchoredX(0);
}

void DriverProgressionButtonsParent::ArrangeButtons() {
    float width = 0;
    for (Object* button : rewardsParent->Children()) {
        float own = button->GetRect().Size().x + TrackPlan::ButtonSpacing;
        button->GetRect().SetAnchoredPosition({width + own / 2, 0});
        width += own;
    }
    rewardsParent->GetRect().SetAnchoredX(-width / 2);
}

void DriverProgressionButtonsParent::SetColor(const Color& color) {
    _barImage->SetColor(color);
    bridge->SetColor(color);
}

void DriverProgressionButtonsParent::MoveOut() { GetTransform().SetLocalScale(Vec3(0, 0.8f, 1)); }

void DriverProgressionButtonsParent::PopIn() {
    Tweens::Value(
        this, 0, 1, 0.25f,
        [this](float share) { GetTransform().SetLocalScale(Lerp(Vec3(0.2f, 0.8f, 1), Vec3(1), share)); })
        .Delay(0.2f * float(_lineIndex))
        .With(Ease::QuadOut);
    // Those behind the first one rush in. They may be pooled or pop out meanwhile, so the tween is the
    // line's.
    float shift = _lineIndex == 0 || _lineIndex == 2 ? 300 : -300;
    for (int i = 1; i < rewardsParent->ChildCount(); ++i) {
        Ref<Object> button = &rewardsParent->Child(i);
        float x = button->GetRect().AnchoredPosition().x;
        auto place = [button](float to) { button->GetRect().SetAnchoredX(to); };
        place(x + shift);
        Tweens::Value(this, x + shift, x, 0.6f, place).Delay(0.15f * float(i - 1)).With(Ease::Spring);
    }
}
