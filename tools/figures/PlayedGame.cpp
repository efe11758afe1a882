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
    for (int frames = 0; !condition(); PlayedGame::Frames(1))
        if (++frames > 3600) throw Error("the game does not get on");
}

void PlayedGame::Frames(int count) {
    while (count-- > 0) Loop::Frame(FrameTime);
}

PlayedGame::PlayedGame() {
    Scenes::Load("MVFirstScene");
    WaitUntil([] { return Scenes::Current() == "MVSignUp" && !MVSceneloader::instance->IsLoading(); });
    Frames(60);
    MVManagers::Backend().signIn->CreateUserFromDevice("Robin", {}, {}, false);
    WaitUntil([] { return MVManagers::MyPlayer() && MVManagers::MyPlayer()->setFromGamesparks; });
    MVManagers::Backend().onboarding->SkipOnboarding({});
    WaitUntil([] { return !MVOnboarding::shouldOnboardPlayer && !MVCarHandler::playerCarlist.empty(); });
    Frames(300);
}

PlayedGame::~PlayedGame() {
    Loop::Quit(); // while the services are still there
}
