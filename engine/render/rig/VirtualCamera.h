#pragma once
#include "engine/render/rig/CameraPose.h"
#include "engine/scene/Component.h"

class TargetGroup;

// A view that the director can show: where its object stands, turned towards what it is to look at.
class VirtualCamera : public Component {
public:
    // The present view, for a picture of that width to height.
    CameraPose Pose(float aspect) const;

    int priority = 0;
    float fieldOfView = 40;
    Ref<Object> lookAt;
    // Looks at the middle of the group, and takes in all of it.
    Ref<TargetGroup> group;
    float screenX = 0.5f;     // where the middle stands in the picture
    float heightOffset = 0;   // of the point that is looked at
    float framingSize = 1;    // share of the picture that the group fills
    float softZoneHeight = 1; // share of the picture's height that it may take
    float noise = 0;          // shake, in degrees
    float noiseSpeed = 1;

    // Those switched on, the latest last.
    static const std::vector<VirtualCamera*>& Active();

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Frame(CameraPose& pose, float aspect) const;
    Quat Shake() const;

    SCENE_FIELDS(priority, fieldOfView, lookAt, group, screenX, heightOffset, framingSize, softZoneHeight,
                 noise, noiseSpeed)
};
