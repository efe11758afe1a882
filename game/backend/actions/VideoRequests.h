#pragma once
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"
#include <string>

class Json;
enum class AdType;

// Rewards for videos that the player has watched.
class VideoRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    // gamesparks_id names the car or mission that the video was for.
    void ViewAd(AdType adType, const std::string& video_id, const std::string& gamesparks_id,
                Callback<> onComplete, Callback<> onError = {});

private:
    void Grant(AdType adType, const Json& data, const std::string& video_id,
               const std::string& gamesparks_id);
};
