/*
 * Signs the player in to the platform's games service at the start and reports achievement
 * progress there. Each sign-in goes through TryAuthenticateAuthenticate, whose answer first sets
 * the shared status in OnSocialAuthenticated and then runs the caller's action.
 * ShowNativeAchievementProgress is static and signs in through the instance, so OnCreated has to
 * run before it.
 */
#include "game/outside/SocialManager.h"
#include "engine/core/WhileAlive.h"
#include "engine/scene/Object.h"
#include "game/backend/account/SignInRequests.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/Configuration.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/data/player/GSPlayer.h"
#include "services/Services.h"
#include "services/platform/GamesService.h"
#include <algorithm>

REGISTER_COMPONENT(SocialManager);

static void Note(const std::string& text, bool isError = false) {
    MVDebug::Log(text, MVLogType::SOCIAL, isError);
}
static std::string Flag(bool value) { return value ? "True" : "False"; }

void SocialManager::OnCreated() {
    // A second copy destroys itself and returns before it touches the shared instance, so the
    // first one stays in charge.
    if (instance) return object->Destroy();
    instance = this;
    object->MakePersistent();
    SocialIdentityProvider = Make<SocialIdentityProviderAndroid>(*this);
}

void SocialManager::OnStarted() {
    Note("Try authenticate native social");
    Services::Games().Configure(true);
    // No prompt and no actions: the result of this first attempt shows only in the status and the
    // log.
    TryAuthenticateAuthenticate(false, {}, {});
}

void SocialManager::TryAuthenticateAuthenticate(bool prompt, std::function<void()> onAuthenticate,
                                                std::function<void()> onFail) {
    // Set before the request, so the status reads as trying until the answer comes.
    currentSignInStatus = SocialSignInStatus::TRYING_TO_SIGNIN;
    Services::Games().SignIn(
        prompt, WhileAlive(this, [=, this](bool success) {
            GamesService& games = Services::Games();
            if (success)
                MVDebug::Log("Google Play Success: " + games.UserName() + " UserId: " + games.UserId());
            Note(std::string("Android authenticated: ") + (success ? "Success" : "Failed"));
            // The status changes before the action runs, so an action that reads it finds the new
            // result.
            OnSocialAuthenticated(success);
            // Either action may be empty, as at the start; calling an empty std::function would
            // throw, hence the test.
            if (auto& action = success ? onAuthenticate : onFail) action();
        }));
}

void SocialManager::OnSocialAuthenticated(bool success) {
    currentSignInStatus = success ? SocialSignInStatus::SIGNEDIN : SocialSignInStatus::FAILED;
    Note("Player is authenticated: " + Flag(success));
    if (success) SocialIdentityProvider->GetSocialIdentifier();
}

void SocialManager::OnNativeIdentityError(const std::string& error) {
    Note("SocialManager: OnIdentityError: " + error, true);
}

void SocialManager::OnSocialIdentifierChanged(const ::SocialIdentity& identity) {
    Note("SocialManager: OnSocialIdentifierChanged Success"); // its signature is a secret
    // From here on the optional holds a value, even when the identity's four texts are empty.
    SocialIdentity = identity;
}

// Asks the service itself, because currentSignInStatus only keeps the outcome of the last attempt
// made here.
bool SocialManager::IsAuthenticated() { return Services::Games().IsSignedIn(); }

std::string SocialManager::GetNativeExternalAuthenticationName() {
    return GetExternalAuthenticationName(ExternalAuthentication::GY, false);
}

// The full name makes a difference for Apple only, where it is a localized text.
std::string SocialManager::GetExternalAuthenticationName(ExternalAuthentication system, bool isFullName) {
    switch (system) {
    case ExternalAuthentication::FB:
        return "Facebook";
    case ExternalAuthentication::GC:
        return "Game Center";
    case ExternalAuthentication::GY:
        return "Google Play";
    case ExternalAuthentication::AP:
        return isFullName ? Localized("exsisting_player", "sign_in_with_apple") : "Apple";
    }
    // Reached for a value that has no case above.
    return "";
}

void SocialManager::SetAchievementProgress(const Guid& achievementId, int currentProgress) {
    auto& manager = *MVManagers::instance->mvAchievementManager;
    auto* achievement = manager.GetAchievementById(achievementId);
    auto player = manager.GetPlayerAchievementById(achievementId);
    // Needs a signed-in player, a known achievement and a progress record; if one is missing,
    // nothing is reported.
    if (!IsAuthenticated() || !achievement || !player) return;
    for (auto& goal : achievement->Goals) {
        const std::string& id = MVAchievementManager::GetNativeID(goal);
        // A goal without a native id has no counterpart on the platform.
        if (id.empty()) continue;
        // Progress 20 towards a goal of 50 gives 0.4. A goal of 0 would divide by zero, so it
        // counts as full from a progress of 1 and as empty below that.
        double share = goal.Value > 0 ? double(currentProgress) / goal.Value : currentProgress >= 1;
        // The platform shows a goal as reached only once its reward is collected here.
        bool isCollected =
            player->GetAchievementGoalStatus(&goal) == PlayerAchievement::PlayerAchievementStatus::COLLECTED;
        // The clamp also catches progress beyond the goal: 60 of 50 is 1.2, sent as 100 once the
        // reward is collected and as 99.9 before.
        Services::Games().ReportAchievement(id, std::clamp(share, 0.0, isCollected ? 1 : 0.999) * 100,
                                            [name = achievement->InternalName](bool success) {
                                                Note("Set progress for achievement " + name +
                                                     ". Sucess: " + Flag(success));
                                            });
    }
}

void SocialManager::ShowNativeAchievementProgress() {
    if (IsAuthenticated()) return Services::Games().ShowAchievements();
    // On success the method runs again, now for a signed-in player, and opens the screen. The
    // failure action is empty, so a refused sign-in only leaves its trace in the log.
    instance->TryAuthenticateAuthenticate(true, ShowNativeAchievementProgress, {});
}

void SocialManager::GetNativeFriends() {
    // This is the count from the previous load, 0 before the first; the new one is logged when the
    // answer arrives.
    Note("Friends " + std::to_string(loadedFriends));
    Services::Games().LoadFriends(WhileAlive(this, [this](const std::vector<GamesService::Friend>& friends) {
        loadedFriends = friends.size();
        Note("Friends loaded Completed.  " + std::to_string(loadedFriends));
        for (const auto& entry : friends) Note(entry.name + " " + entry.id);
    }));
}

void SocialManager::AchievementsReset() {
    Note("Reset achievements..");
    Note("Cannot reset on Android.", true);
}

void SocialManager::AchievementsTest() {
    Note("Test achievement..");
    Services::Games().ReportAchievement(
        Configuration::Get().gamesServiceTestAchievement, 100,
        [](bool success) { Note("Get an achievement. Sucess: " + Flag(success)); });
}
