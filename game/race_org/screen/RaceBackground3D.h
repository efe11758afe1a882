#pragma once
#include "engine/scene/Component.h"
#include <optional>

class Camera;
class VirtualCamera;
class ZoomToCar;

// A piece of a track behind the race screen, with spots for the leading cars and a camera that frames them.
class RaceBackground3D : public Component {
public:
    // One of each for a spot, the leader's first. Cars take the place and the size of their spot.
    std::vector<Ref<Object>> carParents, carAttatchmentRotation;
    std::vector<Ref<ZoomToCar>> carZooms;

    // Pans the cars aside, by shares of the picture's width.
    void SetRotation(float value);
    void SetGroupSize(float size);
    // Higher up, to take in what special races add to a car.
    void MoveCameraToSpecialRacePos(bool set);
    // Turns the spots, so that what the cars pull is not hidden behind them.
    void MakeRoomForTowing();
    Camera& GetBackgroundCamera() const { return *backgroundCamera; }

    void OnStarted() override;

private:
    Ref<Camera> backgroundCamera;
    Ref<VirtualCamera> virtualCamera;
    std::vector<Ref<Object>> towingSpots;
    float specialRaceYpos = 4.5f, specialRaceYoffset = -0.5f;
    std::optional<float> startYPos;

    SCENE_FIELDS(carParents, carAttatchmentRotation, carZooms, backgroundCamera, virtualCamera, towingSpots,
                 specialRaceYpos, specialRaceYoffset)
};
