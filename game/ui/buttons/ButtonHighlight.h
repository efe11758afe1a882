#pragma once
#include "engine/scene/Component.h"

class Image;

// A shine that runs over a button every few seconds, with a spark at either end.
class ButtonHighlight : public Component {
public:
    float delay = 0; // before the second run

    void SetAutoDisable(bool disable) { autoDisable = disable; }
    void SetStartDelay(float seconds) { delay = seconds; }
    // For a round button of that width.
    void SetHighlightToCircleForm(float size);
    void SetMaskTopButtom(float top, float bottom);
    void DisableSpark() { _useSpark = false; }

    void OnStarted() override { SetUp(); }
    void OnUpdate() override;

private:
    void SetUp();
    void PopStar(const Ref<Object>& star);

    Ref<Image> _maskImage;
    Ref<Object> highlightRT, _highlightSparkLower, _highlightSparkUpper;
    float highLightSpeed = 400, highlightWait = 4;
    bool autoDisable = false, _useSpark = true;

    bool _instantiated = false;
    float min = 0, max = 0, width = 0, highlightYPos = 0;
    double lastTime = 0;

    SCENE_FIELDS(delay, _maskImage, highlightRT, _highlightSparkLower, _highlightSparkUpper, highLightSpeed,
                 highlightWait, autoDisable, _useSpark)
};
