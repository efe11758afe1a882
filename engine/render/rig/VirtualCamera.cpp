#include "engine/render/rig/VirtualCamera.h"
#include "engine/core/time/Clock.h"
#include "engine/render/rig/TargetGroup.h"
#include "engine/scene/Object.h"
#include <algorithm>
#include <cmath>

REGISTER_COMPONENT(VirtualCamera);

static std::vector<VirtualCamera*> active;

const std::vector<VirtualCamera*>& VirtualCamera::Active() { return active; }
void VirtualCamera::OnEnabled() { active.push_back(this); }
void VirtualCamera::OnDisabled() { std::erase(active, this); }

CameraPose VirtualCamera::Pose(float aspect) const {
    const Transform& place = GetTransform();
    CameraPose pose{place.Position(), place.Rotation(), fieldOfView};
    if (lookAt)
        pose.rotation = LookRotation(lookAt->transform.Position() + Up * heightOffset - pose.position);
    if (group) Frame(pose, aspect);
    if (noise != 0) pose.rotation = pose.rotation * Shake();
    return pose;
}

void VirtualCamera::Frame(CameraPose& pose, float aspect) const {
    auto middle = group->Middle();
    if (!middle) return;
    if (!lookAt) pose.rotation = LookRotation(*middle + Up * heightOffset - pose.position);
    // Slopes from the middle of the picture to its edges that just take in everybody.
    float width = 0, height = 0;
    Quat intoView = glm::inverse(pose.rotation);
    for (const TargetGroup::Target& target : group->targets) {
        if (!target.object || target.weight <= 0) continue;
        Vec3 place = intoView * (target.object->transform.Position() - pose.position);
        float distance = std::max(place.z, 0.01f);
        width = std::max(width, (std::abs(place.x) + target.radius) / distance);
        height = std::max(height, (std::abs(place.y) + target.radius) / distance);
    }
    float slope =
        std::max(width / aspect, height / std::max(softZoneHeight, 0.01f)) / std::max(framingSize, 0.01f);
    pose.fieldOfView = std::clamp(2 * std::atan(slope) * Degrees, 1.0f, 120.0f);
    float aside = (screenX - 0.5f) * 2 * std::tan(pose.fieldOfView / 2 * Radians) * aspect;
    pose.rotation = pose.rotation * AngleAxis(-std::atan(aside) * Degrees, Up);
}

Quat VirtualCamera::Shake() const {
    // Waves that never meet again pass for chance, and hold still with the game.
    double time = Clock::Time() * noiseSpeed;
    auto wave = [&](double a, double b, double c) {
        return float(std::sin(time * a) + std::sin(time * b + 1) + std::sin(time * c + 2)) / 3 * noise;
    };
    return Euler({wave(2.1, 5.3, 9.7), wave(1.7, 4.9, 11.3), wave(1.3, 3.7, 8.1) * 0.5f});
}
