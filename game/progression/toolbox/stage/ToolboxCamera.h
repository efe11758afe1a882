#pragma once
#include "engine/scene/Component.h"

class Camera;
class Renderer;

// The camera of the toolbox's garage. It glides to the station that was switched on last.
class ToolboxCamera : public Component {
public:
    Ref<Camera> toolboxCamera;

    void StartUp();
    // Closer to the box, then up to where the cards come to rest.
    void LookUp();
    void LookAtPosition();
    void SetLookAtTransform(const Object& place);
    // Light rises behind the box.
    void FadeIn(float time, float delay);

private:
    Ref<Object> lookAtTransform, _cameraMovePosition, _cameraMoveInPosition;
    Ref<Object> _cameraLookPosition; // optional
    Ref<Renderer> _fadeOutRenderer;

    SCENE_FIELDS(toolboxCamera, lookAtTransform, _cameraMovePosition, _cameraMoveInPosition,
                 _cameraLookPosition, _fadeOutRenderer)
};
