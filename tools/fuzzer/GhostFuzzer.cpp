#include "engine/files/BinaryReader.h"
#include "game/race/ghost/GhostPath.h"
#include <cstdio>
#include <glm/geometric.hpp>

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

// Whatever the bytes are: they are refused, or they are a recording that can be played.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    std::string_view file(reinterpret_cast<const char*>(data), size);
    auto replay = Make<Replay>();
    try {
        BinaryReader reader(file);
        replay->Read(reader);
    } catch (const Error&) {
        return 0;
    }
    Require(file.starts_with(replay->ToBytes()), "what was read is what the file holds");
    for (float timeScale : {1.0f, 1e30f}) Play(replay, timeScale);
    return 0;
}
