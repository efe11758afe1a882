#pragma once
#include "engine/scene/Component.h"

// The player's place between races.
class MVLobby : public Component {
public:
    static inline Ref<MVLobby> instance;
    // A notice holds the player in the lobby.
    static inline bool showBeta = false;
    // From the first visit after a sign-in on.
    static inline bool canShowPlayerMessages = false;

    void SetPlayerName(const std::string& /*displayName*/) {}
    void SetPlayerLevelCircle() {}
    void SetFavCar() {}
    void SetButtonHighlights() {}
    void SetSocialHighlights() {}
    void SetAnnouncementHighlight() {}
    void SetExternalAuthenticationHighlight() {}
};
