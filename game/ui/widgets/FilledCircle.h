#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"
#include <functional>

class Image;

// A ring that fills, over another one that may be ahead of it.
class FilledCircle : public Component {
public:
    void SetFill(float amount);
    void SetPreFill(float amount);
    void SetFillColor(const Color& color);
    void SetFillOverTime(float from, float to, std::function<void()> onDone, float waitTime, float time);

protected:
    Ref<Image> _fillImage, _preFillImage, _grayImage, _centerImage;

private:
    SCENE_FIELDS(_fillImage, _preFillImage, _grayImage, _centerImage)
};
