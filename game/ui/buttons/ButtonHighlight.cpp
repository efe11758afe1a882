#include "game/ui/buttons/ButtonHighlight.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/Image.h"

REGISTER_COMPONENT(ButtonHighlight);

static constexpr float ShineWidth = 100;

void ButtonHighlight::SetUp() {
    if (std::exchange(_instantiated, true)) return;
    Object& parent = *object->Parent();
    if (Image* shape = parent.Get<Image>()) _maskImage->SetSprite(shape->GetSprite());
    RectTransform& rect = object->GetRect();
    highlightYPos = parent.GetRect().AnchoredPosition().y;
    rect.SetAnchors({0, 0}, {1, 1});
    rect.SetInsets(0, -highlightYPos, 0, 0); // down to the button's lower edge
    width = rect.Size().x;
    min = -ShineWidth - width;
    max = width + ShineWidth;
    highlightRT->GetRect().SetAnchoredPosition({min, highlightYPos});
    highlightRT->GetRect().SetSize({ShineWidth, 2 * rect.Size().y + 20});
    lastTime = Clock::Time() + delay;
}

void ButtonHighlight::OnUpdate() {
    RectTransform& shine = highlightRT->GetRect();
    float x = shine.AnchoredPosition().x;
    if (x < max) {
        float next = x + highLightSpeed * Clock::UnscaledFrameTime();
        auto crosses = [&](float place) { return x < place && next >= place; };
        if (_useSpark && crosses(-width / 2)) PopStar(_highlightSparkLower);
        if (_useSpark && crosses(width / 2)) PopStar(_highlightSparkUpper);
        shine.SetAnchoredPosition({next, highlightYPos});
    } else if (Clock::Time() - lastTime > highlightWait) {
        shine.SetAnchoredPosition({min, highlightYPos});
        lastTime = Clock::Time();
        if (autoDisable) object->SetActive(false);
    }
}

void ButtonHighlight::PopStar(const Ref<Object>& star) {
    if (!star) return;
    star->transform.SetLocalScale(0);
    star->transform.SetLocalRotation(NoRotation);
    Tweens::Scale(*star, 1.5f, 0.2f).With(Ease::QuadOut).Unscaled();
    Tweens::Scale(*star, 0, 0.3f).Delay(0.3f).With(Ease::QuadIn).Unscaled();
    Tweens::Turn(*star, Forward, 600, 0.6f).With(Ease::QuadIn).Unscaled();
}

void ButtonHighlight::SetHighlightToCircleForm(float size) {
    _highlightSparkLower->GetRect().SetAnchoredPosition(Vec2(0.1f * size));
    _highlightSparkUpper->GetRect().SetAnchoredPosition(Vec2(-0.1f * size));
}

void ButtonHighlight::SetMaskTopButtom(float top, float bottom) {
    SetUp();
    object->GetRect().SetTopInset(top);
    object->GetRect().SetBottomInset(bottom);
}
