#include "game/ui/widgets/MVInputfield.h"
#include "engine/core/math/Random.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/InputField.h"
#include "game/ui/TooltipsHandler.h"

REGISTER_COMPONENT(MVInputfield);

static constexpr float ShakeTime = 0.5f, ShakeWidth = 8;

void MVInputfield::OnCreated() {
    defaultTextColor = _inputText->GetColor();
    defaultBackgroundColor = _backgroundImage->GetColor();
}

void MVInputfield::SetColor(const Color& color) {
    _backgroundImage->SetColor(color);
    _placeholderText->SetColor(color);
    defaultBackgroundColor = color;
}

void MVInputfield::SetMaxTextLimit(int characters) { _inputField->SetLimit(characters); }

void MVInputfield::OnInputFieldChange() {
    if (onInputChange) onInputChange(*_inputField);
}

void MVInputfield::OnError(const std::string& text, std::function<void()> onHide) {
    TooltipsHandler::ShowTooltip(text, *object)
        .SetAnchor(ToolTipAnchor::TOP)
        .SetOffset(50)
        .SetFollowTargetPosition(true, false)
        .SetAutodisable(2)
        .SetOnHideAction(std::move(onHide))
        .Start();
    if (object->IsActiveInScene()) _inputField->Focus(); // to be mended at once
    shakeEnd = Clock::UnscaledTime() + ShakeTime;
    Tweens::Cancel(*this);
    Color red(1, 0, 0);
    SetShownColors(red, red);
    Tweens::Value(this, 0, 1, 0.75f,
                  [=, this](float share) {
                      SetShownColors(Lerp(red, defaultBackgroundColor, share),
                                     Lerp(red, defaultTextColor, share));
                  })
        .Delay(ShakeTime)
        .With(Ease::QuadOut)
        .Unscaled();
}

void MVInputfield::HideError() { TooltipsHandler::HideTooltips(); }

void MVInputfield::SetShownColors(const Color& background, const Color& text) {
    _backgroundImage->SetColor(background);
    _inputText->SetColor(text);
}

void MVInputfield::OnUpdate() {
    if (shakeEnd == 0) return;
    float left = float(shakeEnd - Clock::UnscaledTime());
    if (left <= 0) shakeEnd = 0;
    // The label itself moves as one types.
    _inputText->object->Parent()->GetRect().SetAnchoredPosition(
        left > 0 ? Vec2(Random::InsideSphere()) * (ShakeWidth * Clamp01(left)) : Vec2(0));
}
