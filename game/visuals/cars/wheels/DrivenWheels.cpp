#include "game/visuals/cars/wheels/DrivenWheels.h"
#include "engine/physics/wheels/WheelCollider.h"
#include "engine/ui/input/Input.h"

REGISTER_COMPONENT(DrivenWheels);

void DrivenWheels::Drive() {
    float steering = maxAngle * Input::Horizontal(), torque = maxTorque * Input::Vertical(),
          brake = Input::IsHeld(Key::X) ? brakeTorque : 0;
    for (auto& wheel : m_Wheels) {
        float z = wheel->GetTransform().LocalPosition().z;
        if (z > 0) wheel->SetSteerAngle(steering);
        if (z < 0) wheel->SetBrakeTorque(brake);
        if (z < 0 ? driveType != DriveType::FrontWheelDrive : driveType != DriveType::RearWheelDrive)
            wheel->SetMotorTorque(torque);
    }
}

void DrivenWheels::LockYaw() {
    if (lockY == 0) return;
    Vec3 angles = GetTransform().LocalEuler();
    GetTransform().SetLocalEuler({angles.x, lockY, angles.z});
}
