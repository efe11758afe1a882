#include "game/race/ghost/GhostPlayback.h"
#include "engine/physics/Physics.h"
#include "game/race/SpecialRaceBase.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/wheels/ModularWheel.h"
#include <algorithm>
#include <glm/geometric.hpp>

static constexpr int RoadLayers = 1; // not the player's car

static void Place(Object& object, const Pose& pose) {
    object.transform.SetPosition(pose.position);
    object.transform.SetRotation(pose.rotation);
}

GhostPlayback::GhostPlayback(Ptr<Replay> record, float timeScale, Object& holder)
    : path(std::move(record), timeScale), holder(&holder), lastPosition(path.Car().position) {
    Place(holder, path.Car());
}

void GhostPlayback::Step(float raceTime, const Vec3& playerPosition, Car3DModel* carModel,
                         SpecialRaceBase* specialRace) {
    // It fades out beside the player's car, which it would hide; at its end too, where it stands still.
    float distance = glm::distance(path.Car().position, playerPosition);
    float opacity = std::clamp(distance * 0.1f - 0.6f, -0.2f, 0.51f);
    Car3DModel::SetGhostOpacity(opacity);
    if (carModel) carModel->ShowLights(opacity > 0.25f); // they cannot fade
    if (!path.IsPlaying()) return;

    if (path.Advance(raceTime) && specialRace) specialRace->OnSpecialEvent();
    Place(*holder, path.Car());
    if (path.Special() && specialRace && specialRace->GetSpecialPositionAndForward())
        if (Object* pulled = specialRace->GetSpecialTransform()) Place(*pulled, *path.Special());
    FollowVelocity(carModel);
    if (carModel) MoveWheels(*carModel);
}

void GhostPlayback::FollowVelocity(Car3DModel* carModel) {
    Vec3 velocity = path.Car().position - lastPosition, accelleration = velocity - lastVelocity;
    lastPosition = path.Car().position;
    lastVelocity = velocity;
    if (!carModel) return;
    lerpVelocity = Lerp(lerpVelocity, velocity, 0.1f);
    lerpAccelleration = Lerp(lerpAccelleration, accelleration, 0.1f);
    carModel->SetCarVelocityAndAcceleration(lerpVelocity, lerpAccelleration);
}

void GhostPlayback::MoveWheels(Car3DModel& carModel) const {
    for (size_t i = 0; i < std::min(carModel.carWheels.size(), carModel.wheelOffsets.size()); ++i) {
        Transform& wheel = carModel.carWheels[i]->transform;
        float radius =
            ModularWheel::RadiusIn(*carModel.carWheels[i]) * carModel.GetTransform().LocalScale().y;
        float lastHeight = wheel.LocalPosition().y;
        const Vec3& offset = carModel.wheelOffsets[i];
        wheel.SetLocalPosition({offset.x, radius, offset.z});
        Vec3 position = wheel.Position();
        if (auto ground = Physics::Cast(
                {.from = position + Up, .direction = -Up, .length = radius * 2 + 1, .layers = RoadLayers}))
            wheel.SetPosition({position.x, ground->point.y + radius, position.z});
        else
            wheel.SetLocalPosition({offset.x, Lerp(lastHeight, radius, 0.25f), offset.z});
        wheel.SetLocalEuler({-path.WheelRotation(), i < 2 ? path.WheelYaw() : 0, 0});
    }
}
