#pragma once
#include <cstdint>

// All clocks of the game. Times are seconds.
namespace Clock {

// Game time: stands still at time scale 0. Inside a physics step the frame time is the step's length.
double Time();
float FrameTime();

// Untouched by the time scale. One frame counts 0.16 s at most, so that a hitch skips no animation.
double UnscaledTime();
float UnscaledFrameTime();

// The true clock since the start.
double RealSeconds();

float TimeScale();
void SetTimeScale(float scale);
// Meanwhile the time scale is 0, and what is set counts afterwards.
void Hold(bool set);

// Length of one physics step in game time.
constexpr float UsualStepLength = 0.02f;
float StepLength();
void SetStepLength(float seconds);

int64_t FrameCount();

// 100 ns ticks since 0001-01-01.
int64_t UtcTicks();
// Milliseconds since 1970-01-01.
int64_t UtcEpoch();

// Virtual time moves only when a frame says so. For tests and tools.
void UseVirtualTime(int64_t epochMilliseconds);
bool IsVirtual();

// For the frame loop.
void BeginFrame(double realFrameTime);
class StepScope {
public:
    StepScope();
    ~StepScope();

private:
    float frameTime;
};

}
