#pragma once
#include "engine/core/math/Color.h"
#include "engine/core/time/DateTime.h"
#include "engine/scene/Component.h"

class Image;
class Slider;
class Text;
struct Car;

// A countdown, and a bar for the time that is left. All of them follow MVTimeHandler's tick.
class TimeUpdateUIText : public Component {
public:
    enum class FormatType { NORMAL, DECIMAL }; // DECIMAL leaves the text alone

    void SetEndTime(DateTime end, FormatType type = FormatType::NORMAL);
    // For the bar: it starts full and runs down to where it belongs.
    void SetStartTime(DateTime start);
    // To the rest of a car.
    void SetToCooldown(const Car& car);
    void SetBackgroundColor(const Color& color);

    std::string lowerThanZeroString; // text key for the time after the end

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void UpdateTime();
    void ShowText();
    float GetBarValue() const;

    Ref<Text> text_TMP;
    std::vector<Ref<Image>> _backgroundImages;
    Ref<Slider> _visualCountdownSlider;
    FormatType formatType = FormatType::NORMAL;
    std::optional<DateTime> endTime, startTime;
    bool _shouldUpdateTimer = true;

    SCENE_FIELDS(lowerThanZeroString, text_TMP, _backgroundImages, _visualCountdownSlider)
};
