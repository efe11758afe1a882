#pragma once
#include "engine/core/Entity.h"
#include "engine/core/Fields.h"
#include "services/platform/RewardedVideos.h"

// How the next videos go.
enum class VideoCase {
    RewardedThenClosed,
    ClosedThenRewarded,
    NeverRewarded, // watched to the end, yet no reward is told
    ClosedEarly,
    ShowFailed,
    NoneAvailable
};
ENUM_NAMES(VideoCase, RewardedThenClosed, ClosedThenRewarded, NeverRewarded, ClosedEarly, ShowFailed,
           NoneAvailable)

// Shows no picture, only tells the events of a video, in the ways in which real ones go.
class RewardedVideosStandIn : public RewardedVideos, private Entity {
public:
    void SetCase(VideoCase next);

    void SetConsent(bool given) override { hasConsent = given; }
    void SetMetadata(const std::string& key, const std::string& value) override { metadata[key] = value; }
    void Start(const std::string& appKey, const std::string& adUnit) override;
    bool IsAvailable() const override;
    void Show(const std::string& placement) override;
    void Pause(bool) override {}
    void Validate() override;

    // For tests.
    bool hasConsent = false;
    std::map<std::string, std::string> metadata;

private:
    void After(int milliseconds, std::function<void()> action);

    VideoCase kind = VideoCase::RewardedThenClosed;
    bool isStarted = false;
};
