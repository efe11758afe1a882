#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Component.h"

class Car3DModel;
class RigidBody;

// A truck whose belt throws bags towards the road.
class RaceObjectEffectConveyorTruck : public Component {
public:
    // The belt runs only once the truck is there.
    void FindMaterial(Car3DModel* model);
    void StartConveyorBelt() { _conveyorShouldRun = true; }
    void StopConveyorBelt() { _conveyorShouldRun = false; }
    void ResetConveyorBelt() { ResetAll(); }
    // All bags lie in a row on the belt again.
    void ResetAll();

    void OnStarted() override { ResetAll(); }
    void OnUpdate() override;

private:
    // Of the belt, and as long.
    Vec3 Direction() const;
    // False once it is thrown off.
    bool Convey(RigidBody& bag) const;

    float conveyorSpeed = 0; // lengths of the belt a second
    Ref<Object> startPos, endPos;
    std::vector<Ref<RigidBody>> bags;
    float kickOffForce = 3, distanceToEnd = 3;

    AssetPtr<Material> conveyorMat;
    bool _conveyorShouldRun = false;
    float _converyorProgression = 0;
    std::vector<Ref<RigidBody>> bagsOnBelt;

    SCENE_FIELDS(conveyorSpeed, startPos, endPos, bags, kickOffForce, distanceToEnd)
    SCENE_OPERATIONS(FindMaterial, StartConveyorBelt, StopConveyorBelt, ResetConveyorBelt, ResetAll)
};
