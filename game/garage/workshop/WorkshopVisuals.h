#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Assets.h"

class Template;
class Text3D;

// The room behind the player's car, which grows with the workshop's level.
class WorkshopVisuals : public Component {
public:
    void SetWorkshopVisuals(bool set);

    void OnStarted() override;

private:
    std::vector<AssetLink<Template>> _workshopTemplates; // from level 1
    Ref<Text3D> _workshopText;
    Ref<Object> _workshopVisualsObj;

    SCENE_FIELDS(_workshopTemplates, _workshopText, _workshopVisualsObj)
};
