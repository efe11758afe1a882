#include "engine/core/time/Clock.h"
#include <algorithm>
#include <atomic>
#include <chrono>

namespace {

using Steady = std::chrono::steady_clock;
constexpr int64_t TicksAt1970 = 621355968000000000;

const Steady::time_point start = Steady::now();
std::atomic<bool> isVirtual = false;
std::atomic<double> virtualSeconds = 0;
std::atomic<int64_t> virtualEpoch = 0;

double gameTime, unscaledTime;
float frameTime, unscaledFrameTime, timeScale = 1, stepLength = Clock::UsualStepLength;
int64_t frameCount;
bool isHeld;

}

double Clock::Time() { return gameTime; }
float Clock::FrameTime() { return frameTime; }
double Clock::UnscaledTime() { return unscaledTime; }
float Clock::UnscaledFrameTime() { return unscaledFrameTime; }
float Clock::TimeScale() { return isHeld ? 0 : timeScale; }
void Clock::SetTimeScale(float scale) { timeScale = std::clamp(scale, 0.0f, 100.0f); }
void Clock::Hold(bool set) { isHeld = set; }
float Clock::StepLength() { return stepLength; }
void Clock::SetStepLength(float seconds) { stepLength = std::clamp(seconds, 1e-5f, 1.0f); }
int64_t Clock::FrameCount() { return frameCount; }

double Clock::RealSeconds() {
    return isVirtual ? virtualSeconds.load() : std::chrono::duration<double>(Steady::now() - start).count();
}

int64_t Clock::UtcTicks() {
    if (isVirtual) return TicksAt1970 + virtualEpoch * 10000 + int64_t(virtualSeconds * 1e7);
    auto now = std::chrono::system_clock::now().time_since_epoch();
    return TicksAt1970 + std::chrono::duration_cast<std::chrono::nanoseconds>(now).count() / 100;
}

int64_t Clock::UtcEpoch() { return (UtcTicks() - TicksAt1970) / 10000; }

void Clock::UseVirtualTime(int64_t epochMilliseconds) {
    isVirtual = true;
    virtualSeconds = 0;
    virtualEpoch = epochMilliseconds;
}

bool Clock::IsVirtual() { return isVirtual; }

void Clock::BeginFrame(double realFrameTime) {
    if (isVirtual) virtualSeconds = virtualSeconds + realFrameTime;
    unscaledFrameTime = float(std::min(realFrameTime, 0.16));
    frameTime = unscaledFrameTime * TimeScale();
    unscaledTime += unscaledFrameTime;
    gameTime += double(unscaledFrameTime) * TimeScale();
    ++frameCount;
}

Clock::StepScope::StepScope() : frameTime(::frameTime) { ::frameTime = stepLength; }
Clock::StepScope::~StepScope() { ::frameTime = frameTime; }
