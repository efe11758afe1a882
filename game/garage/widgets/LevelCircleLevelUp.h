#pragma once
#include "engine/scene/Component.h"

class Text;

// Rolls the number in a level ring on to the next one.
class LevelCircleLevelUp : public Component {
public:
    void SetToLevel(int level);
    void StartLevelUpEffect();

private:
    Ref<Text> _currentLvl, _nextLvl;
    Ref<Object> _currentLvlRT, _nextLvlRT, _moveRT;

    SCENE_FIELDS(_currentLvl, _nextLvl, _currentLvlRT, _nextLvlRT, _moveRT)
};
