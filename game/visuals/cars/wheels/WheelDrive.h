#pragma once
#include "engine/scene/assets/Asset.h"
#include "game/visuals/cars/wheels/DrivenWheels.h"

class Template;

// A plain rig with wheels to try roads with.
class WheelDrive : public DrivenWheels {
public:
    void OnStarted() override;
    void OnUpdate() override;

private:
    AssetPtr<Template> wheelShapeL, wheelShapeR;

    SCENE_FIELDS(wheelShapeL, wheelShapeR)
};
