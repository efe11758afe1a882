#pragma once
#include "engine/scene/Component.h"
#include "game/outside/SocialIdentity.h"

enum class ExternalAuthentication;
class Guid;

// What the game shares with social networks and the platform's games service. It signs in there as the game
// starts.
class SocialManager : public Component {
public:
    enum class SocialSignInStatus { NONE, TRYING_TO_SIGNIN, FAILED, SIGNEDIN };

    static inline Ref<SocialManager> instance;
    static inline SocialSignInStatus currentSignInStatus = SocialSignInStatus::NONE;
    static inline std::optional<::SocialIdentity> SocialIdentity; // received last

    // Without the prompt the player is asked once at most.
    void TryAuthenticateAuthenticate(bool prompt, std::function<void()> onAuthenticate,
                                     std::function<void()> onFail);
    static bool IsAuthenticated();
    static std::string GetExternalAuthenticationName(ExternalAuthentication system, bool isFullName);
    static std::string GetNativeExternalAuthenticationName();
    // Tells the platform how far the achievement's goals have come.
    static void SetAchievementProgress(const Guid& achievementId, int currentProgress);
    // The platform's own screen; the player signs in there first.
    static void ShowNativeAchievementProgress();

    // Answers of the platform to the question for the user's identity.
    void OnNativeIdentitySuccess(const std::string& identity) {
        SocialIdentityProvider->OnGetSocialIdentitier(identity);
    }
    static void OnNativeIdentityError(const std::string& error);
    void OnSocialIdentifierChanged(const ::SocialIdentity& identity);

    // For developers: the results are written to the log.
    void GetNativeFriends();
    static void AchievementsReset();
    static void AchievementsTest();

    void OnCreated() override;
    void OnStarted() override;

private:
    void OnSocialAuthenticated(bool success);

    Ptr<ISocialIdentityProvider> SocialIdentityProvider;
    size_t loadedFriends = 0;
};
