#include "engine/core/Device.h"
#include "engine/core/Error.h"
#include "engine/files/Folders.h"
#include "engine/files/HomeLock.h"
#include "engine/render/screen/Quality.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "game/shell/debug/DeveloperScene.h"
#include "services/StandIns.h"
#include <algorithm>
#include <chrono>
#include <iostream>
#include <string>
#include <thread>

using RealClock = std::chrono::steady_clock;

static constexpr const char* FirstScene = "MVFirstScene"; // no more than a loading bar

static constexpr const char* Usage =
    "Usage: ./play [--offscreen] [--data DIR] [--scene NAME]\n"
    "  --offscreen   runs without a screen\n"
    "  --data DIR    keeps all that belongs to the player in this folder\n"
    "  --scene NAME  for developers: opens CarViewer, SignInTester or RaceTester\n";

static void OpenWindow(bool isOffscreen) {
    if (isOffscreen) return Window::OpenOffscreen(Window::Size(), true);
    try {
        Window::Open();
    } catch (const Error& error) {
        throw Error(std::string(error.what()) + "; --offscreen runs the game without one");
    }
}

// Why there is nothing to play in; empty when there is. A scene that fails later on leaves the former one.
static std::string FailureToStart() {
    bool hasStarted = !Scenes::Current().empty() && Scenes::Current() != FirstScene;
    return hasStarted ? "" : Scenes::Failure();
}

static void Play() {
    auto last = RealClock::now(), next = last;
    while (!Window::WasClosed() && FailureToStart().empty()) {
        auto start = RealClock::now();
        Loop::Frame(std::chrono::duration<double>(start - last).count());
        last = start;
        // Counted from frame to frame: every sleep lasts a little too long, and a screen of 60 Hz would show
        // a picture twice every few seconds.
        next = std::max(next + std::chrono::nanoseconds(1000000000 / Quality::frameRate), RealClock::now());
        std::this_thread::sleep_until(next);
    }
}

int main(int count, char** arguments) {
    bool isOffscreen = false;
    std::string scene = FirstScene;
    for (int i = 1; i < count; ++i) {
        std::string option = arguments[i];
        if (option == "--offscreen") {
            isOffscreen = true;
        } else if (option == "--data" && i + 1 < count && *arguments[i + 1]) {
            Folders::SetHome(arguments[++i]);
        } else if (option == "--scene" && i + 1 < count &&
                   std::ranges::count(DeveloperScene::Names, arguments[i + 1])) {
            scene = arguments[++i];
        } else {
            (option == "--help" ? std::cout : std::cerr) << Usage;
            return option == "--help" ? 0 : 2;
        }
    }
    try {
        HomeLock lock;
        StandIns services;
        services.videos.seconds = 5; // people need time to read what it is
        OpenWindow(isOffscreen);
        Device::WatchMemory();
        Scenes::Load(scene);
        Play();
        std::string failure = FailureToStart();
        Loop::Quit();
        if (!failure.empty()) throw Error("The game cannot start: " + failure);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
    Window::Close();
}
