#pragma once
#include "services/Services.h"
#include "services/platform/RewardedVideos.h"

// Rewarded videos.
class IronSourceInit {
public:
    static constexpr const char* AdIconString = "<sprite index=20> ";

    static bool CanShowVideo() { return Services::RewardedVideos().IsAvailable(); }
};
