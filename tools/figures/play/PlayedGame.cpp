#include "tools/figures/play/PlayedGame.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/SignInRequests.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/MVCarHandler.h"

PlayedGame::PlayedGame() {
    MVManagers::Backend().signIn->CreateUserFromDevice("Robin", {}, {}, false);
    WaitUntil(MVManagers::IsPlayerLoaded);
    MVManagers::Backend().onboarding->SkipOnboarding({});
    WaitUntil([] { return !MVOnboarding::shouldOnboardPlayer && !MVCarHandler::playerCarlist.empty(); });
    Frames(300);
}
