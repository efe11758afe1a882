#include "engine/render/screen/Screen.h"
#include "engine/render/screen/Window.h"
#include "game/race/DizivUzerController.h"
#include "tools/figures/Figure.h"
#include "tools/figures/play/Tour.h"
#include "tools/racer/Habits.h"

namespace {

// Drivers make a program ready when it is first drawn with, in the thread that draws. In a small picture that
// shows most clearly.
double LongestFrameOfFirstDrive() {
    constexpr int Endless = 1 << 30, FramesAfterFinish = 180;
    setenv("MESA_SHADER_CACHE_DISABLE", "true", true); // as on the first day
    Window::OpenOffscreen({292, 520});
    Tour tour = Tour::OfNewcomer();
    for (auto& stop : Tour::FirstSteps()) {
        tour.Play(stop.way);
        bool isRace = stop.screen == Tour::FirstRace;
        if (isRace) Screen::DrawNextFrames(Endless);
        tour.Open(stop);
        if (isRace) break;
    }
    double longest = 0;
    auto draw = [&] { longest = std::max(longest, OwnTime([] { NewGame::Frames(1); })); };
    Thumb thumb(Habits::Skilled());
    for (; DizivUzerController::instance->IsRaceGoing(); draw()) thumb.Move();
    for (int i = 0; i < FramesAfterFinish; ++i) draw();
    return longest;
}

const Figure firstDrive("the longest frame of a first drive, while the driver knows no program yet", "ms",
                        LongestFrameOfFirstDrive);

}
