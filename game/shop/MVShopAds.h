#pragma once
#include "engine/scene/Component.h"

class GenericRewardViewer;
class MVButton;
class Text;

// The shop's free toolbox for a watched video.
class MVShopAds : public Component {
public:
    void SetRewardedShopButton();
    void Bttn_RewardedVideo();
    // As soon as the video starts; the backend's answer has the last word on when the next one comes.
    void OnRewardClaimed();

private:
    void SetGenericReward();
    void SetRewardedVideoButton(bool set);
    void ShowTimeLeft();
    Routine UpdateRewardedButton();

    RoutineHandle checkTimer;

    Ref<MVButton> _rewardedButton;
    Ref<Text> _rewardedText; // its first child is the sign of a video
    Ref<GenericRewardViewer> _rewardViewer;

    SCENE_FIELDS(_rewardedButton, _rewardedText, _rewardViewer)
    SCENE_OPERATIONS(Bttn_RewardedVideo)
};
