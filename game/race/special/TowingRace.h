#pragma once
#include "game/race/SpecialRaceBase.h"

class Joint;
class WheelCollider;

// What races with something on the car's hook have in common.
class TowingRace : public SpecialRaceBase {
public:
    void OnUpdateCar(CarController& car) override;
    void OnCarLifted(float seconds) override;
    const BoxCollider* GetTowedCollider() const override { return towedCollider.Get(); }

    bool GetSpecialPositionAndForward() const override { return true; }
    Replay::Vector3Serializer GetSpecialPosition() const override;
    Replay::Vector3NormalSerializer GetSpecialForward() const override;

protected:
    virtual Object& Towed() const = 0;
    // Its model points away from the car.
    virtual bool FacesBackwards() const { return false; }

    bool IsHitched() const { return bool(joint); }
    // The joint is the car's, and set up but for its anchor.
    void Hitch(Joint& hook);
    // Along with a car that is set back on the road.
    bool IsCarried() const;
    void HangBehind(Object& lookAlike, Car3DModel& car, const Transform* rotationReference,
                    float scale) const;

private:
    void PlaceBehindCar();
    void SetWheels();

    std::vector<Ref<WheelCollider>> m_WheelColliders;
    std::vector<Ref<Object>> wheels; // that are seen
    float wheelLift = 0;             // of wheels that look larger than they are, in their parent's units
    Ref<Joint> joint;
    Ref<BoxCollider> towedCollider;
    float overhang = 0; // of a long car, which keeps what it pulls further off
    double carriedUntil = 0;

    SCENE_FIELDS(m_WheelColliders, wheels, wheelLift)
};
