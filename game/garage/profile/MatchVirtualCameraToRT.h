#pragma once
#include "engine/scene/Component.h"

class DragToRotateObject;
class TextureImage;
class VirtualCamera;

// Shows a filmed thing where a rectangle of the screen lies.
class MatchVirtualCameraToRT : public Component {
public:
    void OnUpdate() override;

private:
    Ref<VirtualCamera> _virtualCamera;
    Ref<TextureImage> _rawImage;
    Ref<Object> _targetRT, _parentRT;
    Ref<DragToRotateObject> _dragToRotateObject; // may be missing
    float offset = 0.2f;

    SCENE_FIELDS(_virtualCamera, _rawImage, _targetRT, _parentRT, _dragToRotateObject, offset)
};
