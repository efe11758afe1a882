/*
 * Counts frames over at least half a second of real time and shows the average.
 */
#include "game/shell/debug/FpsCounter.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/ui/text/Text.h"

REGISTER_COMPONENT(FpsCounter);

void FpsCounter::OnEnabled() {
    since = Clock::RealSeconds();
    frames = 0;
}

void FpsCounter::OnUpdate() {
    ++frames;
    double seconds = Clock::RealSeconds() - since;
    if (seconds < 0.5) return;
    // 31 frames in 0.5 seconds give 62 FPS.
    label->SetText(FillText("{0:0} FPS", frames / seconds));
    OnEnabled();
}
