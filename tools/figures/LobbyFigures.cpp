#include "engine/core/Error.h"
#include "engine/files/Folders.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "game/backend/GSPlayer.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/OnboardingRequests.h"
#include "game/backend/SignInRequests.h"
#include "game/data/MVCarHandler.h"
#include "game/shell/MVManagers.h"
#include "game/shell/MVSceneloader.h"
#include "services/StandIns.h"
#include "tools/figures/Figure.h"

static void Frames(int count) {
    while (count-- > 0) Loop::Frame(1.0 / 60);
}

// The condition is asked before each frame, and the error comes after 3600 frames, which is a
// minute of game time.
static void WaitUntil(bool (*condition)()) {
    for (int frames = 0; !condition(); Frames(1))
        if (++frames > 3600) throw Error("nobody has come to the lobby");
}

// Measures while a new player is there with so many favourite cars.
static double InLobby(int cars, double (*measure)()) {
    auto home = std::filesystem::temp_directory_path() / ("kestrow-lobby-" + std::to_string(cars));
    // A run that threw an error never reached the removal at the end, so its folder may still be
    // there.
    std::filesystem::remove_all(home);
    Folders::SetHome(home);
    StandIns standIns;
    Scenes::Load("MVFirstScene");
    WaitUntil([] { return Scenes::Current() == "MVSignUp" && !MVSceneloader::instance->IsLoading(); });
    Frames(60);
    MVManagers::Backend().signIn->CreateUserFromDevice("Robin", {}, {}, false);
    WaitUntil([] { return MVManagers::MyPlayer() && MVManagers::MyPlayer()->setFromGamesparks; });
    MVManagers::Backend().onboarding->SkipOnboarding({});
    WaitUntil([] { return !MVOnboarding::shouldOnboardPlayer && !MVCarHandler::playerCarlist.empty(); });
    // The same car is entered as often as needed: ten cars are ten times the id of the first one.
    // This comes before the lobby is loaded.
    MVCarHandler::favoriteCars.assign(size_t(cars), MVCarHandler::playerCarlist[0]->carData->gsID());
    MVSceneloader::instance->ForceLoadScene(SCENES::MVLobby);
    Frames(300);
    double figure = measure();
    Loop::Quit(); // while the services are still there
    std::filesystem::remove_all(home);
    return figure;
}

static double FrameTime() {
    constexpr int Count = 120;
    // A run of 120 frames evens out single slow ones: if the shortest run takes 240 ms, the figure
    // is 2 ms.
    return ShortestOf(20, [] { Frames(Count); }) / Count;
}

static const Figure one("game work of a frame in the lobby", "ms", [] { return InLobby(1, FrameTime); });
static const Figure ten("the same in a lobby with ten cars", "ms", [] { return InLobby(10, FrameTime); });
static const Figure picture("the lobby is drawn", "ms", [] { return InLobby(1, PictureTime); });
