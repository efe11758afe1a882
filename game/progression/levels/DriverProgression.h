#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"

class CanvasGroup;
class DriverProgressionButton;
class LevelTrack;
struct DriverProgressionClaimAllReward;
struct DriverProgressionReward;
struct TrackStop;

// The lobby's screen with the track of driver levels, where their rewards are claimed.
class DriverProgression : public Component {
public:
    static inline Ref<DriverProgression> instance; // from its first opening on

    Event<> onLeft;

    void ShowDriverProgression();
    // While rewards wait, the first call claims them all and leaves the screen open.
    void HideDriverProgression();

    static void ClaimReward(DriverProgressionButton& button, const TrackStop& stop, int reward);

    void OnCreated() override;
    void OnUpdate() override;

private:
    // Once the backend has paid them.
    void CreateClaimVisuals(int step, int rewardID, const DriverProgressionReward& reward, bool isLevelReward,
                            bool fast);
    void CreateMultipleVisuals(const DriverProgressionClaimAllReward& claimAll);
    void FadeOut();
    void Close();
    void OnPlayerLoaded();
    Routine WaitToClaim(DriverProgressionReward reward, bool isLevelReward, float wait);

    double _lastSendToGameSparks = 0; // the earliest time for the next
    bool pressedOnce = false, isFading = false;

    Ref<LevelTrack> track;
    Ref<CanvasGroup> _canvasGroup;

    SCENE_FIELDS(track, _canvasGroup)
    SCENE_OPERATIONS(HideDriverProgression)
};
