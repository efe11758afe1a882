#pragma once
#include "engine/scene/SceneEvent.h"
#include "game/core/Broadcasts.h"
#include "game/visuals/lights/CarLights.h"

class MVCarHandler;

// Lights the lamps of a model for races at night, and takes them away by day.
class BaseAddLightsObj : public Component, public ITrackVariantChanged {
public:
    bool lightsOn = true; // off: none are ever lit
    SceneEvent OnLightsTurnOff, onLightsTurnOn;

    void OnTrackVariantChanged() override { CheckTrackVariant(); }
    void CheckTrackVariant();
    // Whether it follows the track's variant. Switched on, it lights nothing before the next change.
    virtual void SetShouldCheckTrackVariant(bool set);
    // From where their glare is seen.
    virtual void SetLensFlairCameraTransform(Object& cameraTransform);
    // New light cones are put under it.
    virtual Object& GetParentTransform() { return *object; }
    // Without a car handler the hub's.
    virtual void AddLights(const MVCarHandler* carHandler = nullptr);
    virtual void SetLightType(bool set, CarLightType lightType);
    virtual void RemoveLights(bool immediate);
    // Those that are lit.
    virtual void ShowLights(bool set);

    std::vector<Ref<CarLights>> GetCarLightsOfType(CarLightType lightType) const;
    // Puts a cone or a light before a lamp, and lets it shine a little downwards.
    static void AllignLightCone(const Transform& thisTransform, Transform& cone, const Transform& light);

    void OnStarted() override { CheckTrackVariant(); }

protected:
    std::vector<Ref<CarLights>> _carLights;
    bool _shouldCheckTrackVariant = true;

private:
    void SetUpGlows();

    bool setUpAsLightGlow = false; // the lamps come on one after the other

    SCENE_FIELDS(_carLights, setUpAsLightGlow, lightsOn, _shouldCheckTrackVariant, OnLightsTurnOff,
                 onLightsTurnOn)
};
