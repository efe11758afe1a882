#include "game/social/signin/AutomaticSignIn.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/motion/Tween.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/SavedSignIn.h"
#include "game/backend/account/SignInRequests.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/outside/SocialManager.h"
#include "game/social/MVSignin.h"

REGISTER_COMPONENT(AutomaticSignIn);

using Status = SocialManager::SocialSignInStatus;

static constexpr double MaxNativeWaitTime = 5;
static constexpr float RetryDelay = 3;

static bool HasSavedAccount() {
    return !SavedSignIn::SavedUsername().empty() && !SavedSignIn::SavedPassword().empty();
}

static bool ShouldTryNative() {
    SavedSignIn::SignInMethod last = SavedSignIn::LastSignIn();
    return (last == SavedSignIn::SignInMethod::None || last == SavedSignIn::SignInMethod::Native) &&
           SocialManager::currentSignInStatus != Status::FAILED;
}

Routine AutomaticSignIn::TryUntilAnswered() {
    for (;; co_await RealSeconds{1}) {
        if (!MVSignin::shouldAutoSignInIfUserExists || _tryingToSignIn) continue;
        _tryingToSignIn = true;
        MVDebug::Log("Checking for user exsist ..");
        if (HasSavedAccount()) {
            MVDebug::Log("Try sign in User / Pass.");
            TrySavedAccount();
        } else if (ShouldTryNative()) {
            co_await Until{[end = Clock::RealSeconds() + MaxNativeWaitTime] {
                return SocialManager::currentSignInStatus != Status::TRYING_TO_SIGNIN ||
                       Clock::RealSeconds() >= end;
            }};
            MVDebug::Log("Try sign in native.");
            TryNative();
        } else {
            MVDebug::Log("Try sign in from device.");
            TryDevice();
        }
    }
}

// The screen hears of a success from the backend itself.
void AutomaticSignIn::TrySavedAccount() {
    auto onError = WhileAlive(this, [this](auto&) {
        MVDebug::Log("Could not signin to user / pass. Try native");
        TryNative();
    });
    MVManagers::Backend().signIn->SigninUserPass(SavedSignIn::SavedUsername(), SavedSignIn::SavedPassword(),
                                                 {}, onError);
}

void AutomaticSignIn::TryNative() {
    if (!SocialManager::IsAuthenticated()) return TryDevice();
    auto onError = WhileAlive(this, [this](auto&) {
        MVDebug::Log("Could not sign in from native. Try signin from device");
        TryDevice();
    });
    MVManagers::Backend().signIn->ConnectNativeSocial(false, true, false, {}, onError);
}

void AutomaticSignIn::TryDevice() {
    auto tryAgain = WhileAlive(
        this, [this] { Tweens::Call(this, RetryDelay, [this] { _tryingToSignIn = false; }).Unscaled(); });
    auto onAnswer = WhileAlive(this, [this](std::optional<bool> playerExists) {
        if (!playerExists.value_or(false)) screen->ShowNewPlayerScreen();
    });
    MVManagers::Backend().signIn->CreateUserFromDevice("", WhileAlive(screen.Get(), &MVSignin::OnSignIn),
                                                       tryAgain, true, onAnswer);
}
