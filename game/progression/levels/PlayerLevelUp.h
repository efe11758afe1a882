#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"

class Image;
class PlayerNameAndImage;
class Text;

// The splash of a new driver level, which leads on to the track. It lies over all scenes, so it keeps to real
// time.
class PlayerLevelUp : public Component {
public:
    Event<> onLevelShown; // the track may come

    void ShowLevelUp(int from, int to);

    void OnDisabled() override;

private:
    Routine ShowLevelUpIE(int from, int to);
    void Rewind();
    // The new number stands one em below the old one.
    void RollNumbers(int from, int to, float raise);

    Ref<PlayerNameAndImage> _playerName;
    Ref<Image> _levelUpBackground, _levelUpRays;
    Ref<Object> _levelUpText, _levelMask, _parentObj;
    Ref<Text> _currentLevel, _nextLevel;

    SCENE_FIELDS(_playerName, _levelUpBackground, _levelUpRays, _levelUpText, _levelMask, _parentObj,
                 _currentLevel, _nextLevel)
};
