#pragma once
#include "engine/scene/assets/Template.h"
#include <functional>

class ToolboxAnimator;

// The root of the model of a toolbox or a tool cabinet. It faces forwards.
class ToolboxGraphics : public Component {
public:
    Ref<ToolboxAnimator> toolboxAnimator;
    // Optional: what the stage does otherwise for this model.
    AssetPtr<Template> overwriteCameraPrefab;
    Ref<Object> cameraLookAtPos, itemSpasnPos;

    void OpenToolbox(std::function<void()> onOpen);
    void StartShopAnimation();
    void DisableShadow();

private:
    SCENE_FIELDS(toolboxAnimator, overwriteCameraPrefab, cameraLookAtPos, itemSpasnPos)
};
