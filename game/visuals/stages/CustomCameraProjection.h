#pragma once
#include "engine/scene/Component.h"

class Camera;

// Moves a camera's picture up or down, by a share of its height that suits the screen's shape.
class CustomCameraProjection : public Component {
public:
    enum class CustomProjection {
        BASED_ON_SCREENASPECRATIO,
        NONE,
        BASED_ON_MVASPECTRATIO,
        BASED_ON_SCREENASPECRATIOWSQUARE
    };

    float yOffset = 0.25f;

    void OnLateUpdate() override;

private:
    float Shift() const;

    CustomProjection customProjection = CustomProjection::BASED_ON_SCREENASPECRATIO;
    float yTotalSize = 1;
    Ref<Camera> cam;

    SCENE_FIELDS(customProjection, yOffset, yTotalSize, cam)
};
ENUM_NAMES(CustomCameraProjection::CustomProjection, BASED_ON_SCREENASPECRATIO, NONE, BASED_ON_MVASPECTRATIO,
           BASED_ON_SCREENASPECRATIOWSQUARE)
