#pragma once
#include "engine/scene/Component.h"
#include "game/race/ghost/Replay.h"

class BoxCollider;
class Car3DModel;
class CarController;
class DizivUzerController;

// A race in which the car is something special, or pulls something. The race tells it what happens.
class SpecialRaceBase : public Component {
public:
    Ref<DizivUzerController> dizivUzerController;
    Ref<CarController> carController;

    virtual void Instantiate(DizivUzerController& controller, CarController& car);
    virtual void OnReset() {}
    virtual void OnUpdateCar(CarController&) {}
    virtual void OnStartCountDown() {}
    virtual void OnRaceStart() {}
    // The stuck car is being set back on the road, which takes so long.
    virtual void OnCarLifted(float /*seconds*/) {}
    // What the car pulls, while it does.
    virtual const BoxCollider* GetTowedCollider() const { return nullptr; }

    // Whether a second moving part is recorded, and shown with the ghost. The next three are asked only then.
    virtual bool GetSpecialPositionAndForward() const { return false; }
    virtual Replay::Vector3Serializer GetSpecialPosition() const { return {}; }
    virtual Replay::Vector3NormalSerializer GetSpecialForward() const { return {}; }
    virtual Object* GetSpecialTransform() const { return nullptr; } // the ghost's
    virtual void OnSpawnGhost(Car3DModel&) {}
    // The ghost has come to one of the recorded events.
    virtual void OnSpecialEvent() {}
    // Dresses a car that is only shown. It turns with the reference, if there is one.
    virtual void AttatchToCar3DModel(Car3DModel&, const Transform* /*rotationReference*/, float /*scale*/) {}
};
