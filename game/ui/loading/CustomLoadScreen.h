#pragma once
#include "engine/scene/Component.h"

class CanvasGroup;

// A cover of its own for the way into another scene. The scene loader destroys it there.
class CustomLoadScreen : public Component {
public:
    virtual void OnStartLoad();
    virtual void OnLoadDone() { FadeLoadingScreenTo(0); }

protected:
    void FadeLoadingScreenTo(float alpha);

private:
    Ref<CanvasGroup> canvasGroup;

    SCENE_FIELDS(canvasGroup)
};
