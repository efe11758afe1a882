#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class Material;

// A road that seems to pass by: its picture scrolls, and what stands beside it moves off and shrinks away.
class RacePositionMovementManager : public Component {
public:
    bool shouldMove = false;

    void OnStarted() override;
    void OnUpdate() override;

private:
    void MoveOn(Transform& place) const;

    Ref<Object> road;
    float roadSpeed = 1, roadOffset = 0;
    std::vector<Ref<Object>> themePrefabs;
    float themeOffset = 1; // along Z, each frame
    float themeObjectRespawnDistance = 65;

    AssetPtr<Material> roadMaterial;
    std::vector<Ref<Object>>
        scalablePrefabs; // each holds one of the things, and stands on the ground below it
    float totalDistance = 0;

    SCENE_FIELDS(shouldMove, road, roadSpeed, roadOffset, themePrefabs, themeOffset,
                 themeObjectRespawnDistance)
};
