#pragma once
#include "game/backend/Callback.h"
#include "game/data/Enums.h"
#include "services/Services.h"
#include "services/platform/RewardedVideos.h"

// Rewarded videos.
class IronSourceInit {
public:
    static constexpr const char* AdIconString = "<sprite index=20> ";

    static bool CanShowVideo() { return Services::RewardedVideos().IsAvailable(); }
    static void CannotShowVideoError();
    // onCompleteAction runs once the backend has granted the reward. The id is the car's or the mission's.
    static void ShowRewardedVideoButtonClicked(AdType adType, const std::string& id,
                                               Callback<> onCompleteAction);
};
