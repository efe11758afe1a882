#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Object.h"
#include "game/track/RoadType.h"

class SpecialRaceBase;
class Spline;
class SplineRoad;
class Template;

// On the root of each track model: where one drives, and what differs between directions and special races.
class DizivUzerTrack : public Component {
public:
    // Scenery that makes room for special races.
    struct DisableOnSpecial {
        std::vector<std::string> specials; // their keys
        std::vector<Ref<Object>> disableOnSpecials;

        FIELDS(specials, disableOnSpecials)
    };

    static constexpr int CallbackOrder = 10; // what it is built from comes first

    Ref<Spline> roadPath;                   // the middle of the road
    Ref<Spline> forwardPath, reveresedPath; // the racing line of each direction
    Ref<SplineRoad> pathGenerator;          // none where the road is made otherwise
    float raceStartPercent = 0.9f;          // of the line, on the road
    float raceStartOffsetPercent = 0.01f;   // from the line back to the start
    float raceStartPositionYOffset = 0;     // the height there
    Ref<Object> startCameraOverwrite;       // where the intro shows the cars
    float cameraRotationMultiplier = 1;     // of the camera's drift in the intro
    AssetPtr<AudioClip> ambienceSound;
    bool boostCarsInJumps = false;
    // Where colliders have no mark of their own: on the road, and beside it.
    RoadType::RoadTypes defalutRoadType = RoadType::RoadTypes::ASPHALT;
    RoadType::RoadTypes defalutOutsideRoadType = RoadType::RoadTypes::ASPHALT;

    Ref<SpecialRaceBase> currentExtraRace;
    Vec3 mapCenter{0, 0, 0}; // of the racing line

    void InstantiateExtraRace(const Template& special, const std::string& key);
    // Of the car, a little before the line.
    Vec3 StartPosition(bool reversed) const;
    Vec3 StartDirection(bool reversed) const;
    void SetPathDirection(bool reversed);
    Spline* GetCurrentPath() const { return currentPath.Get(); }
    void SetLevelColliders(bool reversed);
    void FlipObjectsOnXAxis(bool reversed);
    void OverrideDirectionalLight(Object* light) const;
    // For those who lay out tracks: logs how many cones there are.
    void FixNestedTemplates();

    void OnCreated() override;

private:
    void SetToSpecial(const std::string& type);
    void RebuildLevel();
    void CalculateCenter();

    Ref<Object> colliders_forward, colliders_reversed;
    Ref<Object> flip_on_x_parent; // its children are mirrored for the way back
    Ref<Object> directionalLightOverride;
    std::vector<DisableOnSpecial> disableOnSpecials;
    Ref<Spline> currentPath;

    SCENE_FIELDS(roadPath, forwardPath, reveresedPath, pathGenerator, raceStartPercent,
                 raceStartOffsetPercent, raceStartPositionYOffset, startCameraOverwrite,
                 cameraRotationMultiplier, ambienceSound, boostCarsInJumps, defalutRoadType,
                 defalutOutsideRoadType, colliders_forward, colliders_reversed, flip_on_x_parent,
                 directionalLightOverride, disableOnSpecials)
    SCENE_OPERATIONS(FixNestedTemplates)
};
