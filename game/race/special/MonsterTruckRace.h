#pragma once
#include "engine/scene/assets/Asset.h"
#include "game/race/SpecialRaceBase.h"

class CarMaterials;
class Material;
class Renderer;
class WheelCollider;

// A race in which every car stands on huge wheels.
class MonsterTruckRace : public SpecialRaceBase {
public:
    // Once for each model: a second time its wheels would grow again. The materials may be none; the scale is
    // 1 for a car of the size that races have.
    static void SetCarToMonsterTruck(Car3DModel* car, bool carHasPhysics, const CarMaterials* materials,
                                     float scale);

    void OnStartCountDown() override;
    void OnUpdateCar(CarController& car) override;
    void OnSpawnGhost(Car3DModel& ghostCar) override;
    void AttatchToCar3DModel(Car3DModel& car, const Transform* rotationReference, float scale) override;

private:
    Routine SetCarControllerToMonsterTruck();
    void AddPhysicsToWheel(WheelCollider& wheelCollider) const;

    static void ResizeWheel(Object& wheel, bool isPhysics);
    static void ChangeWheelMesh(Car3DModel& car, const CarMaterials* carMaterials);
    static void AssignMaterialsToWheels(Renderer& renderer, const CarMaterials& carMaterials);
    static void SetTextureToMonsterTexture(Material& material);
    static void MoveBody(Car3DModel& car, bool hasPhysics);
    static Object& AddSuspension(Car3DModel& car, const std::vector<Vec3>& globalWheelPositions,
                                 const std::vector<Vec3>& globalNewWheelPositions, bool carHasPhysics);
    static void AssignMaterialToSuspension(Object& suspensionParent, const AssetPtr<Material>& material);
    static std::vector<Vec3> GetGlobalWheelPositions(const Car3DModel& car);
    static Vec3 GetAveragePosition(const std::vector<Vec3>& positions);

    // What keeps the high, short truck on its wheels and on the road.
    float forceDistance = 0; // of the tyres, above the ground
    float damper = 15;
    float steerHelper = 0; // in place of the car's
    float yawDamping = 0;  // share of its turning that it loses each second
    bool _instantiated = false;

    SCENE_FIELDS(forceDistance, damper, steerHelper, yawDamping)
};
