#pragma once
#include "engine/core/Ptr.h"
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"
#include <string>

class Json;
enum class AdType;
struct Toolbox;

// Rewards for videos that the player has watched.
class VideoRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    // gamesparks_id names the car, mission or toolbox that the video was for. onComplete gets the toolbox, if
    // it was for one.
    void ViewAd(AdType adType, const std::string& video_id, const std::string& gamesparks_id,
                Callback<const Ptr<Toolbox>&> onComplete, OnFailed onError);

private:
    void Credit(AdType adType, const Json& data, const Toolbox* toolbox, const std::string& video_id,
                const std::string& gamesparks_id);
};
