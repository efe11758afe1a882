#include "game/visuals/cars/wheels/WheelDrive.h"
#include "engine/physics/wheels/WheelCollider.h"
#include "engine/scene/assets/Template.h"

REGISTER_COMPONENT(WheelDrive, DrivenWheels);

void WheelDrive::OnStarted() {
    m_Wheels.clear();
    for (WheelCollider* wheel : object->GetAllInChildren<WheelCollider>()) {
        const auto& shape = m_Wheels.size() % 2 == 1 ? wheelShapeR : wheelShapeL;
        if (shape) shape->Instantiate(wheel->object);
        m_Wheels.emplace_back(wheel);
    }
}

void WheelDrive::OnUpdate() {
    Drive();
    for (auto& wheel : m_Wheels) {
        float x = wheel->GetTransform().LocalPosition().x;
        if (x < 0) wheel->SetMotorTorque(12);
        if (x == 0 || wheel->object->ChildCount() == 0) continue;
        Pose pose = wheel->WorldPose();
        Transform& shape = wheel->object->Child(0).transform;
        shape.SetPosition(pose.position);
        shape.SetRotation(x > 0 ? AngleAxis(180, Up) * pose.rotation : pose.rotation);
    }
    LockYaw();
}
