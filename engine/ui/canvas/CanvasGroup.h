#pragma once
#include "engine/scene/Component.h"

class Tween;

// Fades an object with all that it holds, or keeps touches from it.
class CanvasGroup : public Component {
public:
    float Alpha() const { return alpha; }
    void SetAlpha(float newAlpha);
    Tween& FadeTo(float newAlpha, float seconds);

    bool TakesInput() const { return takesInput; }
    void SetTakesInput(bool takes) { takesInput = takes; }

    void OnFieldAnimated() override;

private:
    float alpha = 1;
    bool takesInput = true;

    SCENE_FIELDS(alpha, takesInput)
};
