#pragma once
#include "engine/scene/Component.h"

class Text;
class TrackPlan;

// Stands on the track at the lowest reward that waits, or at the player's XP when none does.
class XPMarker : public Component {
public:
    // Unless instant, a frame's part of the way there.
    void SetCurrentXP(const TrackPlan& plan, bool instant);

    float Depth() const;
    // How much of that level lies behind it, 0 to 1.
    float PassedOf(int otherLevel) const;

    void Bttn_YourXP();

private:
    void SetXPAmount(int amount);
    void Advance(int toLevel, float toShare);

    int _lastUnclaimedLevel = 0, _unclaimedXPValue = -1;
    float _lastUnclaimedPercent = 0;

    Ref<Text> _currentXPTmp;

    SCENE_FIELDS(_currentXPTmp)
    SCENE_OPERATIONS(Bttn_YourXP)
};
