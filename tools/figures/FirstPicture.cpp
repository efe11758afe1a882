/*
 * Measures the time from the start of the program to its first finished picture. The figure runs
 * this same program again with an option that makes main call DrawAndExit, and takes the shortest
 * of five runs.
 */
#include "tools/figures/FirstPicture.h"
#include "engine/core/Error.h"
#include "engine/files/PassingHome.h"
#include "engine/render/screen/Screen.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "services/StandIns.h"
#include "tools/figures/Figure.h"
#include <GLES3/gl3.h>
#include <optional>
#include <unistd.h>

void FirstPicture::DrawAndExit() {
    std::optional<PassingHome> home(std::in_place);
    Window::OpenOffscreen();
    StandIns services;
    Scenes::Load("MVFirstScene");
    while (Scenes::Current().empty()) Loop::Frame(0);
    Screen::DrawNextFrames(1);
    Loop::Frame(0);
    glFinish();
    // std::_Exit runs no destructors, so the home has to be destroyed by hand.
    home.reset();
    std::_Exit(0);
}

static const Figure start("start to the first picture", "ms", [] {
    // The command runs in a shell, where /proc/self would mean the shell; the process number leads
    // to this program.
    std::string command =
        "/proc/" + std::to_string(getpid()) + "/exe " + FirstPicture::Option + " >/dev/null";
    return ShortestOf(5, [&] {
        if (std::system(command.c_str()) != 0) throw Error("the game did not start");
    });
});
