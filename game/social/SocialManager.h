#pragma once
#include <string>

enum class ExternalAuthentication;
class Guid;

// What the game shares with social networks and the platform's games service.
class SocialManager {
public:
    static bool IsAuthenticated();
    // Suggests linking the account. False when there was no reason to ask.
    static bool AskConnectToFacebook() { return false; }
    static std::string GetExternalAuthenticationName(ExternalAuthentication system, bool isFullName);
    // Tells the platform how far the achievement's goals have come.
    static void SetAchievementProgress(const Guid& achievementId, int currentProgress);
};
