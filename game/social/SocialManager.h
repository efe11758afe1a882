#pragma once
#include "engine/scene/Component.h"
#include "game/ui/MVMessageInstance.h"

enum class ExternalAuthentication;
class Guid;

// What the game shares with social networks and the platform's games service. It signs in there as the game
// starts.
class SocialManager : public Component {
public:
    enum class SocialSignInStatus { NONE, TRYING_TO_SIGNIN, FAILED, SIGNEDIN };

    static inline Ref<SocialManager> instance;
    static inline SocialSignInStatus currentSignInStatus = SocialSignInStatus::NONE;

    // Without the prompt the player is asked once at most.
    void TryAuthenticateAuthenticate(bool prompt, std::function<void()> onAuthenticate,
                                     std::function<void()> onFail);
    static bool IsAuthenticated();
    // Suggests linking the account. False when there was no reason to ask.
    static bool AskConnectToFacebook();
    static std::string GetExternalAuthenticationName(ExternalAuthentication system, bool isFullName);
    static std::string GetNativeExternalAuthenticationName();
    static MessageIcons GetNativeIcon() { return MessageIcons::GOOGLEPLAY; }
    // Tells the platform how far the achievement's goals have come.
    static void SetAchievementProgress(const Guid& achievementId, int currentProgress);

    void OnCreated() override;
    void OnStarted() override;
};
