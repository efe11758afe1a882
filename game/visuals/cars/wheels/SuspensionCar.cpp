#include "game/visuals/cars/wheels/SuspensionCar.h"
#include "engine/core/time/Clock.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/wheels/WheelCollider.h"
#include "game/visuals/cars/Car3DModel.h"
#include <cmath>

REGISTER_COMPONENT(SuspensionCar, DrivenWheels);

void SuspensionCar::Instantiate(Car3DModel& carModel) {
    if (std::exchange(instantiated, true)) return;
    thisRigidbody = Get<RigidBody>();
    for (size_t i = 0; i < std::min(carModel.carWheels.size(), m_Wheels.size()); ++i) {
        Object& slot = *carModel.carWheels[i];
        Transform& place = m_Wheels[i]->GetTransform();
        Vec3 at = slot.transform.Position();
        place.SetPosition({at.x, place.Position().y, at.z});
        place.SetLocalScale(1);
        m_Wheels[i]->SetRadius(carModel.WheelSize() * 0.5f * 0.01f);
        slot.SetParent(m_Wheels[i]->object);
        wheelGraphics.emplace_back(&slot);
    }
}

void SuspensionCar::OnUpdate() {
    if (!instantiated) return;
    UpdateSprings();
    Drive();
    UpdateGraphics();
    LockYaw();
}

void SuspensionCar::OnFixedStep() {
    if (instantiated) thisRigidbody->AddForce({0, downforce, 0}); // it lifts, despite its name
}

// As stiff as the weight on each wheel asks for.
void SuspensionCar::UpdateSprings() {
    for (auto& wheel : m_Wheels) {
        float mass = wheel->SprungMass();
        auto spring = wheel->SuspensionSpring();
        spring.spring = mass * naturalFrequency * naturalFrequency;
        spring.damper = 2 * dampingRatio * std::sqrt(spring.spring * mass);
        wheel->SetSuspensionSpring(spring);
        float height = GetTransform().PointToLocal(wheel->GetTransform().Position()).y;
        wheel->SetForceDistance(thisRigidbody->CenterOfMass().y - height + wheel->Radius() - forceShift);
        // No weight rests on it before the first step.
        if (setSuspensionDistance && spring.targetPosition > 0 && spring.spring > 0)
            wheel->SetSuspensionDistance(mass * -Physics::Gravity.y /
                                         (spring.targetPosition * spring.spring));
    }
}

void SuspensionCar::UpdateGraphics() {
    for (size_t i = 0; i < wheelGraphics.size(); ++i) {
        if (!wheelGraphics[i]) continue;
        Transform& wheel = wheelGraphics[i]->transform;
        wheel.SetPosition(Lerp(wheel.Position(), m_Wheels[i]->WorldPose().position, Clock::FrameTime() * 10));
    }
}
