/*
 * Walks one Tour through the game's screens and tells, for each, the processor time that a frame
 * costs when it is drawn off screen. Each screen has a way that leads to it and something to play
 * while it is measured. FrameCost turns the processor time of the whole process into milliseconds
 * per frame.
 */
#include "engine/render/screen/Screen.h"
#include "engine/render/screen/Window.h"
#include "tools/figures/Figure.h"
#include "tools/figures/play/Tour.h"
#include <GLES3/gl3.h>

namespace {

// In milliseconds, summed over all threads of the process: 2 s and 500,000,000 ns give 2500.
double ProcessorTime() {
    timespec now;
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

// What all processors do for a frame hardly varies with what else the machine is doing. The first frames take
// longer: the driver gets its memory then.
double FrameCost(Tour& tour, const std::string& meanwhile) {
    constexpr int Frames = 30, Runs = 2;
    auto run = [&] {
        Screen::DrawNextFrames(Frames);
        double before = ProcessorTime();
        tour.Play(meanwhile);
        // Drawing commands may still be pending here. Without the wait, part of their work would
        // fall outside the measured time.
        glFinish();
        Screen::DrawNextFrames(0);
        return (ProcessorTime() - before) / Frames;
    };
    // These two runs only warm up; the least of the two after them counts. The time is divided by
    // 30 whatever was played, so a meanwhile with fewer drawn frames would give too low a figure.
    run(), run();
    double least = run();
    for (int i = 1; i < Runs; ++i) least = std::min(least, run());
    return least;
}

struct Drawn {
    const char *name, *way, *meanwhile = "wait 0.5";
};

// The order matters, since a way starts on the screen where the one before it ended: "tap
// MissionsBack" works only after the missions were opened.
const Drawn Screens[] = {
    {"the lobby", "wait 1"},
    {"rewards", "tap Progress, wait 2"},
    {"missions", "tap TrackBack, wait 3, tap Missions, wait 2"},
    {"achievements", "tap MissionsBack, wait 1, tap Achievements, wait 2"},
    {"the shop", "tap AchievementsBack, wait 1, tap Shop, wait 2"},
    {"the still list of races", "tap ShopBack, wait 1, tap Races, wait 5"},
    {"a race before the start", "race listed, wait 1"},
    {"a race, driving", "drive 5", "drive 0.5"},
    {"a paused race", "tap PauseButton, wait 1"},
    {"a race, driving by night", "race city0 night, drive 5", "drive 0.5"},
};

const Figure frames("frames drawn in software", [] {
    Window::OpenOffscreen({584, 1040});
    Tour tour;
    for (const Drawn& drawn : Screens) {
        tour.Play(drawn.way);
        Figure::Tell(std::string(drawn.name) + ": a frame at 584 x 1040 drawn in software, all processors",
                     FrameCost(tour, drawn.meanwhile), "ms");
    }
});

}
