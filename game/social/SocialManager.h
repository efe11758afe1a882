#pragma once

// What the game shares with social networks and the platform's games service.
class SocialManager {
public:
    // Suggests linking the account. False when there was no reason to ask.
    static bool AskConnectToFacebook() { return false; }
};
