#pragma once
#include "engine/scene/Object.h"
#include "game/track/RoadType.h"

class CarWheelParticles;
class Skidmarks;
class WheelCollider;

// Watches one wheel of the race car: the surface below it, how much it slides, and the marks it leaves.
class WheelSkid : public Component {
public:
    static constexpr int CallbackOrder = -10; // after the car was driven, before it moves

    Ref<CarWheelParticles> wheelParticles;
    RoadType::RoadTypes currentRoadType = RoadType::RoadTypes::NONE;
    float intensity = 0; // of its slide in the last step, 0 to 1

    void SetSkitActive(bool set);
    void SetSkidController(Skidmarks* controller);
    void SetModelWheel(Object* wheel) { _modelWheel = wheel; }
    void SetWheelYoffset(float offset) { _modelWheelYOffset = offset; }
    void SetExtraWidth(float width) { _extraWidth = width; }
    // After some steps without contact.
    bool IsInAir() const { return !onGround; }

    void OnFixedStep() override;
    void OnUpdate() override;

private:
    Vec3 BelowModelWheel(const Vec3& ground, const Vec3& normal) const;
    void Slide(float sidewaysSlip);
    void AddMark(const Vec3& position, float strength);
    void AddSection(const Vec3& position, float strength);

    Ref<WheelCollider> wheelCollider;
    Ref<Skidmarks> skidmarksController; // none: no marks
    Ref<Object> _modelWheel;            // the visible one; marks and particles stay with it
    float _modelWheelYOffset = 0;       // how far below it the particles come out
    float _extraWidth = 0;              // of wide wheels, whose marks are fainter
    bool useSkit = false, onGround = true;
    int offAmount = 0; // steps without contact
    int lastSkid = -1; // -1: the next mark starts a new strip
    Vec3 lastMark{0, 0, 0};
    Vec3 lastPos{0, 0, 0}, velocity{0, 0, 0}, _hitPos{0, 0, 0};

    SCENE_FIELDS(wheelCollider, wheelParticles, _modelWheel)
};
