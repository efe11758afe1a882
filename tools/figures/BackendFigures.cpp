#include "engine/core/Error.h"
#include "engine/files/PassingHome.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/SettingsLoad.h"
#include "game/backend/account/SignInRequests.h"
#include "game/core/MVManagers.h"
#include "game/data/player/GSPlayer.h"
#include "services/StandIns.h"
#include "tools/figures/Figure.h"
#include <thread>

using Watch = std::chrono::steady_clock;

// No frame comes sooner than a screen would let it.
static void PlayUntil(bool (*condition)()) {
    constexpr int MostFrames = 600;
    constexpr std::chrono::microseconds FrameTime(16667);
    for (int frames = 0; frames < MostFrames; ++frames) {
        auto next = Watch::now() + FrameTime;
        Loop::Frame(1.0 / 60);
        if (condition()) return;
        // A frame that took 5 ms is followed by about 11.7 ms of sleep. All 600 frames therefore
        // take some ten seconds before the error is thrown.
        std::this_thread::sleep_until(next);
    }
    throw Error("the game does not get on");
}

static bool IsLoaded() {
    auto player = MVManagers::MyPlayer();
    return player && player->setFromGamesparks && SettingsLoad::IsUpToDate();
}

static double TimeFirstLoad() {
    StandIns services;
    Entity listener;
    Watch::time_point start;
    services.backend.onAuthentication.Add(&listener, [&](auto&) { start = Watch::now(); });
    Scenes::Load("MVFirstScene");
    PlayUntil([] { return Scenes::Current() == "MVSignUp" && StandIns::Running().backend.IsAvailable(); });
    MVManagers::Backend().signIn->CreateUserFromDevice("Robin", {}, {}, false);
    PlayUntil(IsLoaded);
    double time = std::chrono::duration<double, std::milli>(Watch::now() - start).count();
    Loop::Quit(); // while the services are still there
    return time;
}

static const Figure load("a session becomes a loaded player with current collections", "ms", [] {
    // It is made first and so outlives the services, which are destroyed when TimeFirstLoad
    // returns.
    PassingHome home;
    return TimeFirstLoad();
});
