#include "engine/files/BinaryReader.h"
#include "game/race/ghost/GhostPath.h"
#include <cstdio>
#include <glm/geometric.hpp>
#include <random>

static void Require(bool holds, const char* promise) {
    if (holds) return;
    std::fprintf(stderr, "broken: %s\n", promise);
    std::abort();
}

static bool IsInWorld(const Pose& pose) {
    return glm::length(pose.position) < GhostPath::FarthestPlace &&
           std::abs(glm::length(pose.rotation) - 1) < 0.01f;
}

// Fast enough to get to the end of most recordings, and on into what lies behind it.
static void Play(const Ptr<Replay>& replay, float timeScale) {
    GhostPath path(replay, timeScale);
    size_t events = 0;
    for (size_t step = 0; step < 2 * replay->SampleCount() + 4; ++step) {
        events += path.Advance(float(step) * 0.02f);
        Require(IsInWorld(path.Car()), "the ghost is somewhere in the world");
        Require(!path.Special() || IsInWorld(*path.Special()), "so is what it pulls");
        Require(IsFinite(path.WheelYaw()) && IsFinite(path.WheelRotation()), "its wheels have angles");
    }
    Require(events <= replay->specialEventTime.size(), "each event comes once at most");
}

static Ptr<Replay> Read(const uint8_t* data, size_t size) try {
    auto replay = Make<Replay>();
    BinaryReader reader({reinterpret_cast<const char*>(data), size});
    replay->Read(reader);
    return replay;
} catch (const Error&) {
    return nullptr;
}

// Whatever the bytes are: they are refused, or they are a recording that can be played.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    Ptr<Replay> replay = Read(data, size);
    if (!replay) return 0;
    std::string_view file(reinterpret_cast<const char*>(data), size);
    Require(file.starts_with(replay->ToBytes()), "what was read is what the file holds");
    for (float timeScale : {1.0f, 1e30f}) Play(replay, timeScale);
    return 0;
}

extern "C" size_t LLVMFuzzerMutate(uint8_t* data, size_t size, size_t room);

// Changed bytes hardly ever give a whole file whose lists have other lengths, so some are made that way.
extern "C" size_t LLVMFuzzerCustomMutator(uint8_t* data, size_t size, size_t room, unsigned seed) {
    std::minstd_rand chance(seed);
    Ptr<Replay> replay = chance() % 4 == 0 ? Read(data, size) : nullptr;
    if (!replay) return LLVMFuzzerMutate(data, size, room);
    size_t length = chance() % 12;
    auto resizeMost = [&](auto&... lists) { ((chance() % 8 ? lists.resize(length) : void()), ...); };
    resizeMost(replay->positionList, replay->forwardList, replay->wheelforwardList, replay->timeStampList,
               replay->specialEventTime, replay->specialPositionList, replay->specialForwardList);
    return replay->ToBytes().copy(reinterpret_cast<char*>(data), room);
}
