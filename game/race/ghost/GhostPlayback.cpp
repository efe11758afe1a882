#include "game/race/ghost/GhostPlayback.h"
#include "engine/physics/Physics.h"
#include "game/race/SpecialRaceBase.h"
#include "game/visuals/cars/Car3DModel.h"
#include <glm/geometric.hpp>

static constexpr int RoadLayers = 1; // not the player's car

// The sample's place may be none at all: the recording comes from another player.
static void Place(Transform& object, const Vec3& position, const Vec3& forward) {
    if (IsFinite(position)) object.SetPosition(position);
    if (IsFinite(forward)) object.SetRotation(LookRotation(forward));
}

GhostPlayback::Sample GhostPlayback::Segment::At(float share) const {
    return {LerpUnclamped(start.position, end.position, share),
            LerpUnclamped(start.forward, end.forward, share)};
}

void GhostPlayback::NewStartReplay(Ptr<Replay> record, float timeScale, Object& ghostHolder) {
    currentGhostReplay = std::move(record);
    ghostTimeScale = timeScale;
    holder = &ghostHolder;
    nextIndex = nextEvent = 0;
    replayIsPlaying = true;
    const Replay& replay = *currentGhostReplay;
    Place(holder->transform, replay.positionList.at(0).V3(), replay.forwardList.at(0).V3());
    lastPosition = holder->transform.Position();
    lastVelocity = lerpVelocity = lerpAccelleration = Vec3(0);
    SetNextReplayPoint(nullptr);
}

// A recording of a steered wheel may have turned over.
static float WheelYaw(float recorded) { return recorded > 100 && recorded < 260 ? recorded + 180 : recorded; }

void GhostPlayback::SetNextReplayPoint(SpecialRaceBase* specialRace) {
    const Replay& replay = *currentGhostReplay;
    size_t i = nextIndex++;
    if (i + 1 >= replay.SampleCount()) {
        replayIsPlaying = false;
        return;
    }
    auto sample = [](auto& positions, auto& forwards, size_t at) {
        return Sample{positions[at].V3(), forwards[at].V3()};
    };
    path = {sample(replay.positionList, replay.forwardList, i),
            sample(replay.positionList, replay.forwardList, i + 1)};
    movesSpecial = specialRace && specialRace->GetSpecialPositionAndForward() &&
                   i + 2 < replay.specialForwardList.size();
    if (movesSpecial)
        specialPath = {sample(replay.specialPositionList, replay.specialForwardList, i),
                       sample(replay.specialPositionList, replay.specialForwardList, i + 1)};
    startWheelYaw = WheelYaw(replay.wheelforwardList[i]);
    endWheelYaw = WheelYaw(replay.wheelforwardList[i + 1]);
    currentTimestep = replay.timeStampList[i];
    nextTimestep = replay.timeStampList[i + 1];
    if (specialRace && nextEvent < replay.specialEventTime.size() &&
        replay.specialEventTime[nextEvent] < currentTimestep) {
        ++nextEvent;
        specialRace->OnSpecialEvent();
    }
}

void GhostPlayback::Step(float raceTime, const Vec3& playerPosition, Car3DModel* carModel,
                         SpecialRaceBase* specialRace) {
    if (!replayIsPlaying) return;
    float time = raceTime * ghostTimeScale;
    if (nextTimestep <= time) SetNextReplayPoint(specialRace);
    Transform& place = holder->transform;
    float distance = glm::distance(place.Position(), playerPosition);
    Car3DModel::SetGhostOpacity(std::clamp(distance * 0.1f - 0.6f, -0.2f, 0.51f));

    // Not held back at the next sample: the ghost goes on until there is one.
    float share = (time - currentTimestep) / (nextTimestep - currentTimestep);
    wheelRotation = std::fmod(wheelRotation + MoveHolder(share) / 5, 360.0f);
    if (Object* part = movesSpecial ? specialRace->GetSpecialTransform() : nullptr) {
        Sample sample = specialPath.At(share);
        Place(part->transform, sample.position, sample.forward);
    }
    FollowVelocity(carModel);
    if (carModel) MoveWheels(*carModel, share);
}

float GhostPlayback::MoveHolder(float share) {
    Transform& place = holder->transform;
    Sample sample = path.At(share);
    Vec3 way = sample.position - place.Position();
    float moved = glm::length(way);
    if (!IsFinite(moved)) return 0;
    // Recorded directions never point down a slope: the pitch is that of the way.
    float pitch = ToEuler(LookRotation(way)).x;
    Place(place, sample.position, sample.forward);
    if (moved > 0.1f) {
        Vec3 euler = place.LocalEuler();
        place.SetLocalEuler({pitch, euler.y, euler.z});
    }
    return moved;
}

void GhostPlayback::FollowVelocity(Car3DModel* carModel) {
    Vec3 position = holder->transform.Position();
    Vec3 velocity = position - lastPosition, accelleration = velocity - lastVelocity;
    lastPosition = position;
    lastVelocity = velocity;
    if (!carModel) return;
    lerpVelocity = Lerp(lerpVelocity, velocity, 0.1f);
    lerpAccelleration = Lerp(lerpAccelleration, accelleration, 0.1f);
    carModel->SetCarVelocityAndAcceleration(lerpVelocity, lerpAccelleration);
}

void GhostPlayback::MoveWheels(Car3DModel& carModel, float share) {
    float radius = carModel.WheelSize() * carModel.GetTransform().LocalScale().x / 2;
    currentGhostReplay->wheelYOffset = radius;
    float yaw = LerpAngle(startWheelYaw, endWheelYaw, share);
    for (size_t i = 0; i < std::min(carModel.carWheels.size(), carModel.wheelOffsets.size()); ++i) {
        Transform& wheel = carModel.carWheels[i]->transform;
        float lastHeight = wheel.LocalPosition().y;
        const Vec3& offset = carModel.wheelOffsets[i];
        wheel.SetLocalPosition({offset.x, radius, offset.z});
        Vec3 position = wheel.Position();
        if (auto ground = Physics::Cast(
                {.from = position + Up, .direction = -Up, .length = radius * 2 + 1, .layers = RoadLayers}))
            wheel.SetPosition({position.x, ground->point.y + radius, position.z});
        else
            wheel.SetLocalPosition({offset.x, Lerp(lastHeight, radius, 0.25f), offset.z});
        wheel.SetLocalEuler({-wheelRotation, i < 2 && IsFinite(yaw) ? yaw : 0, 0});
    }
}
