#pragma once
#include "engine/scene/Component.h"

class WheelCollider;

enum class DriveType { RearWheelDrive, FrontWheelDrive, AllWheelDrive };
ENUM_NAMES(DriveType, RearWheelDrive, FrontWheelDrive, AllWheelDrive)

// Wheels that the keys drive: the arrows steer and accelerate, X brakes. Without keys they only roll.
class DrivenWheels : public Component {
public:
    void SetLockY(float degrees) { lockY = degrees; }

protected:
    void Drive();
    void LockYaw();

    std::vector<Ref<WheelCollider>> m_Wheels;

private:
    float maxAngle = 30, maxTorque = 300, brakeTorque = 30000;
    DriveType driveType = DriveType::RearWheelDrive;
    float lockY = 0; // degrees; 0: free to turn

    SCENE_FIELDS(m_Wheels, maxAngle, maxTorque, brakeTorque, driveType, lockY)
};
