#pragma once
#include "engine/render/pictures/RenderTexture.h"
#include "engine/scene/Component.h"

class Renderer;

// The camera on its object films the car, for a screen beside the track.
class RaceObjectTrackCar : public Component {
public:
    void StartTracking(Object* car);
    void StopTracking();

    void OnLateUpdate() override;

private:
    AssetPtr<RenderTexture> target;
    Ref<Renderer> screen; // if there is one, it is on and shows the target while the camera runs

    Ref<Object> carToTrack;

    SCENE_FIELDS(target, screen)
    SCENE_OPERATIONS(StartTracking, StopTracking)
};
