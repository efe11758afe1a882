#pragma once
#include "engine/scene/Component.h"

class PlayerLevel;
class Text;

// Shows one gain of XP in the lobby, and counts it over into the driver's badge.
class LobbyXPPopup : public Component {
public:
    bool IsShowing() const { return _isShowingXP; }
    // The first one of the queue. After the last one the player's record is brought up to date.
    void ShowNextXP();

private:
    Routine CountDownXPIE(int amount, std::string title);
    void SetText(int amount, const std::string& title);
    void End();

    Ref<PlayerLevel> playerLevel;
    Ref<Object> xpObj;
    Ref<Text> _xpText;
    bool _isShowingXP = false;

    SCENE_FIELDS(playerLevel, xpObj, _xpText)
};
