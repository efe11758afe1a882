#pragma once
#include "engine/scene/assets/Template.h"
#include "game/race/special/TowingRace.h"

// A race with a trailer whose boxes fall off in rough driving.
class TrailerRace : public TowingRace {
public:
    void OnStartCountDown() override;
    void OnUpdateCar(CarController& car) override;
    void OnSpawnGhost(Car3DModel&) override;
    void OnSpecialEvent() override;
    Object* GetSpecialTransform() const override { return trailerReplayObj.Get(); }
    void AttatchToCar3DModel(Car3DModel& car, const Transform* rotationReference, float scale) override;

private:
    Object& Towed() const override { return *trailerObj; }
    bool FacesBackwards() const override { return true; }

    void ShakeCargo();
    void CheckForPackages();
    Routine ThrowBox(Ref<Object> box);

    Ref<Object> trailerObj, trailerReplayObj; // the player's, and the ghost's
    AssetPtr<Template> trailerVisualsPrefab, cargoPrefab;
    Ref<Object> spawnPos; // the middle of the load, with a child for each box
    std::vector<Ref<Object>> replayCargos;

    std::vector<Ref<Object>> cargos; // none: lost
    Vec3 lastVelocity{0, 0, 0};      // of the load

    SCENE_FIELDS(trailerObj, trailerReplayObj, trailerVisualsPrefab, cargoPrefab, spawnPos, replayCargos)
};
