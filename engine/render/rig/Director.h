#pragma once
#include "engine/render/rig/CameraPose.h"
#include "engine/scene/Component.h"

class VirtualCamera;

enum class BlendStyle { EaseInOut, Cut };
ENUM_NAMES(BlendStyle, EaseInOut, Cut)

// Leads the camera beside it: to the virtual camera of the highest priority on its stage, the latest among
// equals. A change starts from the present view.
class Director : public Component {
public:
    float blendTime = 0.7f;
    BlendStyle blendStyle = BlendStyle::EaseInOut;

    // The scene's own, not that of a stage.
    static Director* Main();

    // A phase of the frame.
    static void RunAll();

    void OnEnabled() override;
    void OnDisabled() override;

private:
    VirtualCamera* Choose() const;
    void Direct();

    Ref<VirtualCamera> shown;
    CameraPose from;
    float blended = 0, blendLength = 0;
    bool hasView = false;

    SCENE_FIELDS(blendTime, blendStyle)
};
