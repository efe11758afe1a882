#include "game/social/SocialManager.h"
#include "engine/core/Culture.h"
#include "engine/scene/Object.h"
#include "game/backend/GSPlayer.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/SignInRequests.h"
#include "game/data/MVAchievementManager.h"
#include "game/shell/MVDebug.h"
#include "game/shell/MVManagers.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/ui/MVMessage.h"
#include "services/Services.h"
#include "services/platform/GamesService.h"
#include <algorithm>

REGISTER_COMPONENT(SocialManager);

void SocialManager::OnCreated() {
    if (instance) return object->Destroy();
    instance = this;
    object->MakePersistent();
}

void SocialManager::OnStarted() {
    MVDebug::Log("Try authenticate native social", MVLogType::SOCIAL);
    Services::Games().Configure(true);
    TryAuthenticateAuthenticate(false, {}, {});
}

void SocialManager::TryAuthenticateAuthenticate(bool prompt, std::function<void()> onAuthenticate,
                                                std::function<void()> onFail) {
    currentSignInStatus = SocialSignInStatus::TRYING_TO_SIGNIN;
    Services::Games().SignIn(prompt, [=](bool success) {
        GamesService& games = Services::Games();
        if (success) MVDebug::Log("Google Play Success: " + games.UserName() + " UserId: " + games.UserId());
        currentSignInStatus = success ? SocialSignInStatus::SIGNEDIN : SocialSignInStatus::FAILED;
        MVDebug::Log(std::string("Player is authenticated: ") + (success ? "True" : "False"),
                     MVLogType::SOCIAL);
        if (auto& action = success ? onAuthenticate : onFail) action();
    });
}

static void AskFacebook() {
    auto text = [](const char* key) { return LocalizationManager::GetLozalizedString(key); };
    MVMessage::ShowMessage(text("facebook_popup"),
                           FillText(text("facebook_popup_message"), text("facebook_data")))
        .AddButton(
            "<sprite=31> " + text("connect"), [] { MVManagers::Backend().signIn->FacebookConnect_bttn({}); },
            ButtonStyle::FACEBOOK)
        .AddButton(text("wait"), {}, ButtonStyle::SMALL)
        .SetCanPressBackground(false)
        .SetMessageIcon(MessageIcons::FACEBOOK)
        .EnqeueMVMessageInstance();
}

bool SocialManager::AskConnectToFacebook() {
    constexpr int LowestLevel = 3; // newcomers have enough to find out
    auto player = MVManagers::MyPlayer();
    if (!player || player->IsConnectedToFacebook() || !player->driver_progression ||
        player->driver_progression->GetLevel() < LowestLevel)
        return false;
    AskFacebook();
    return true;
}

bool SocialManager::IsAuthenticated() { return Services::Games().IsSignedIn(); }

std::string SocialManager::GetNativeExternalAuthenticationName() {
    return GetExternalAuthenticationName(ExternalAuthentication::GY, false);
}

std::string SocialManager::GetExternalAuthenticationName(ExternalAuthentication system, bool isFullName) {
    switch (system) {
    case ExternalAuthentication::FB:
        return "Facebook";
    case ExternalAuthentication::GC:
        return "Game Center";
    case ExternalAuthentication::GY:
        return "Google Play";
    case ExternalAuthentication::AP:
        return isFullName ? LocalizationManager::GetLozalizedString("exsisting_player", "sign_in_with_apple")
                          : "Apple";
    }
    return "";
}

void SocialManager::SetAchievementProgress(const Guid& achievementId, int currentProgress) {
    auto& manager = *MVManagers::instance->mvAchievementManager;
    auto* achievement = manager.GetAchievementById(achievementId);
    auto player = manager.GetPlayerAchievementById(achievementId);
    if (!IsAuthenticated() || !achievement || !player) return;
    for (auto& goal : achievement->Goals) {
        const std::string& id = MVAchievementManager::GetNativeID(goal);
        if (id.empty() || goal.Value <= 0) continue;
        // The platform shows a goal as reached only once its reward is collected here.
        double highest = player->HasCollectedGoal(goal.AchievementGoalId) ? 1 : 0.999;
        double progress = std::clamp(double(currentProgress) / goal.Value, 0.0, highest);
        Services::Games().ReportAchievement(id, progress * 100,
                                            [name = achievement->InternalName](bool success) {
                                                MVDebug::Log("Set progress for achievement " + name +
                                                                 ". Sucess: " + (success ? "True" : "False"),
                                                             MVLogType::SOCIAL);
                                            });
    }
}
