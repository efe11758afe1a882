#include "game/ui/countdown/TimeUpdateUIText.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/Slider.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/Car.h"
#include <algorithm>

REGISTER_COMPONENT(TimeUpdateUIText);

void TimeUpdateUIText::OnEnabled() {
    UpdateTime();
    MVTimeHandler::onTick.Add(this, [this] { UpdateTime(); });
}
void TimeUpdateUIText::OnDisabled() { MVTimeHandler::onTick.Remove(this); }

void TimeUpdateUIText::SetEndTime(DateTime end, FormatType type) {
    formatType = type;
    endTime = end;
    UpdateTime();
}

void TimeUpdateUIText::SetStartTime(DateTime start) {
    startTime = start;
    _shouldUpdateTimer = false;
    UpdateTime();
    if (!_visualCountdownSlider) return;
    _visualCountdownSlider->SetValue(1);
    Tweens::Cancel(*this);
    Tweens::Value(this, 1, GetBarValue(), 0.25f,
                  [this](float value) { _visualCountdownSlider->SetValue(std::clamp(value, 0.1f, 1.0f)); })
        .Delay(0.2f)
        .With(Ease::QuadOut)
        .OnComplete([this] { _shouldUpdateTimer = true; });
}

void TimeUpdateUIText::SetToCooldown(const Car& car) {
    DateTime end = DateTime::FromEpoch(car.carData->CooldownValue());
    SetEndTime(end);
    SetStartTime(end - TimeSpan::FromMinutes(MVManagers::Settings()->car_settings.car_cooldown_minutes));
}

void TimeUpdateUIText::SetBackgroundColor(const Color& color) {
    for (auto& image : _backgroundImages)
        if (image) image->SetColor(color);
}

void TimeUpdateUIText::UpdateTime() {
    if (!endTime) return;
    if (formatType == FormatType::NORMAL) ShowText();
    if (_shouldUpdateTimer && startTime && _visualCountdownSlider)
        _visualCountdownSlider->SetValue(GetBarValue());
}

void TimeUpdateUIText::ShowText() {
    TimeSpan remaining = *endTime - MVTimeHandler::backendTime;
    Text* label = text_TMP ? text_TMP.Get() : Get<Text>();
    bool isOver = remaining < TimeSpan() && !lowerThanZeroString.empty();
    label->SetText(isOver ? Localized(lowerThanZeroString) : MVTimeHandler::FormatTime(remaining));
}

// The bar stays visible, and ends a little above that.
float TimeUpdateUIText::GetBarValue() const {
    if (!endTime || !startTime || *endTime == *startTime) return 0.27f;
    double share =
        (*endTime - MVTimeHandler::backendTime).TotalMinutes() / (*endTime - *startTime).TotalMinutes();
    return std::clamp(float(share * 0.73 + 0.27), 0.1f, 1.0f);
}
