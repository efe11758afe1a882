#include "game/race/ghost/GhostPath.h"
#include <glm/geometric.hpp>

// False too for what is no number.
static bool IsSensible(const Vec3& v) { return glm::length(v) < GhostPath::FarthestPlace; }

static void Place(Pose& pose, const Vec3& position, const Vec3& forward) {
    if (IsSensible(position)) pose.position = position;
    if (IsSensible(forward)) pose.rotation = LookRotation(forward);
}

template <class Sample> static Vec3 Between(const std::vector<Sample>& list, size_t index, float share) {
    return LerpUnclamped(list[index].V3(), list[index + 1].V3(), share);
}

GhostPath::GhostPath(Ptr<Replay> record, float timeScale)
    : currentGhostReplay(std::move(record)), ghostTimeScale(timeScale),
      replayIsPlaying(currentGhostReplay->SampleCount() >= 2) {
    Place(car, currentGhostReplay->positionList.at(0).V3(), currentGhostReplay->forwardList.at(0).V3());
}

bool GhostPath::Advance(float raceTime) {
    if (!replayIsPlaying) return false;
    const std::vector<float>& stamps = currentGhostReplay->timeStampList;
    float time = raceTime * ghostTimeScale;
    // A stamp that is no number is passed too.
    bool hasEvent = !(time < stamps[currentIndex + 1]) && SetNextReplayPoint();
    // Not held back at the next sample: the ghost goes on until there is one.
    float share = (time - stamps[currentIndex]) / (stamps[currentIndex + 1] - stamps[currentIndex]);
    MoveCar(share);
    MoveSpecial(share);
    SteerWheels(share);
    return hasEvent;
}

bool GhostPath::SetNextReplayPoint() {
    const Replay& replay = *currentGhostReplay;
    replayIsPlaying = currentIndex + 2 < replay.SampleCount();
    if (!replayIsPlaying) return false;
    ++currentIndex;
    bool hasEvent = nextEvent < replay.specialEventTime.size() &&
                    replay.specialEventTime[nextEvent] < replay.timeStampList[currentIndex];
    if (hasEvent) ++nextEvent;
    return hasEvent;
}

void GhostPath::MoveCar(float share) {
    const Replay& replay = *currentGhostReplay;
    Vec3 from = car.position;
    Place(car, Between(replay.positionList, currentIndex, share),
          Between(replay.forwardList, currentIndex, share));
    Vec3 way = car.position - from;
    float moved = glm::length(way);
    wheelRotation = std::fmod(wheelRotation + moved / 5, 360.0f);
    if (moved <= 0.1f) return;
    // Recorded directions never point down a slope: the pitch is that of the way.
    Vec3 angles = ToEuler(car.rotation);
    car.rotation = Euler({ToEuler(LookRotation(way)).x, angles.y, angles.z});
}

void GhostPath::MoveSpecial(float share) {
    const Replay& replay = *currentGhostReplay;
    if (currentIndex + 2 >= replay.specialForwardList.size()) return special.reset();
    if (!special) special = car;
    Place(*special, Between(replay.specialPositionList, currentIndex, share),
          Between(replay.specialForwardList, currentIndex, share));
}

void GhostPath::SteerWheels(float share) {
    // A wheel that has rolled over its top is recorded as pointing backwards.
    auto yawAt = [this](size_t index) {
        float recorded = currentGhostReplay->wheelforwardList[index];
        return recorded > 100 && recorded < 260 ? recorded + 180 : std::fmod(recorded, 360.0f);
    };
    float yaw = LerpAngle(yawAt(currentIndex), yawAt(currentIndex + 1), share);
    if (IsFinite(yaw)) wheelYaw = yaw;
}
