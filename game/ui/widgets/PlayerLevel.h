#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class Image;
class PlayerNameAndImage;
class Text;
struct GSPlayer;
struct PlayerDriverProgressionLevel;

// The badge of a driver's level, with a bar that fills up to the next reward.
class PlayerLevel : public Component {
public:
    // None: the signed-in player.
    void SetToPlayer(Ptr<GSPlayer> player = nullptr);
    // As long as a reward waits.
    void SetHighlight(bool on);
    // For the signed-in player's gains. Shares of the bar; a lower end means that the level was passed.
    void ChangeXPFromTo(float from, float to, float wait);

private:
    void ShowXP(const PlayerDriverProgressionLevel& progression);
    Routine ChangeXPIE(float from, float to, float wait);
    float RightSize(float fill) const;

    Ref<Text> playerLevel, nextLevel_Text, xp_Text;
    Ref<PlayerNameAndImage> _playerNameAndImage;
    Ref<Object> _nextLevelObj, _nextStepObj;
    Ref<Object> levelFill, levelFillBG, levelBG;
    std::vector<Ref<Image>> _blueColors, _grayColors, _whiteColors;
    Ref<Image> _backgroundImage;

    RoutineHandle changeXP;
    bool _nextIsLevel = false, _lastHighlight = false;
    Ref<Object> _highlightObj;

    SCENE_FIELDS(playerLevel, nextLevel_Text, xp_Text, _playerNameAndImage, _nextLevelObj, _nextStepObj,
                 levelFill, levelFillBG, levelBG, _blueColors, _grayColors, _whiteColors, _backgroundImage)
};
