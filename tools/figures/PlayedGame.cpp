/*
 * Brings the game to a known state for figures to start from. NewGame loads the first scene and
 * waits for the sign-up, and PlayedGame goes on from there to a signed-in player who has a car.
 */
#include "tools/figures/PlayedGame.h"
#include "engine/core/Error.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scenes.h"
#include "game/backend/GSPlayer.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/SignInRequests.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/shell/MVManagers.h"
#include "game/shell/MVSceneloader.h"

static void WaitUntil(bool (*condition)()) {
    // The condition is asked before the first frame, so nothing runs if it already holds. After
    // 3600 frames without success, an error ends the figure.
    for (int frames = 0; !condition(); NewGame::Frames(1))
        if (++frames > 3600) throw Error("the game does not get on");
}

void NewGame::Frames(int count) {
    while (count-- > 0) Loop::Frame(FrameTime);
}

NewGame::NewGame() {
    Scenes::Load("MVFirstScene");
    WaitUntil([] { return Scenes::Current() == "MVSignUp" && !MVSceneloader::instance->IsLoading(); });
    Frames(60);
}

NewGame::~NewGame() {
    Loop::Quit(); // while the services are still there
}

PlayedGame::PlayedGame() {
    MVManagers::Backend().signIn->CreateUserFromDevice("Robin", {}, {}, false);
    WaitUntil([] { return MVManagers::MyPlayer() && MVManagers::MyPlayer()->setFromGamesparks; });
    // Onboarding can be skipped only once the player is there, and the second wait also makes sure
    // that the list of cars is not empty.
    MVManagers::Backend().onboarding->SkipOnboarding({});
    WaitUntil([] { return !MVOnboarding::shouldOnboardPlayer && !MVCarHandler::playerCarlist.empty(); });
    Frames(300);
}
