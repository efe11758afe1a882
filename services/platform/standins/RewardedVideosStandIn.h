#pragma once
#include "engine/core/Entity.h"
#include "engine/core/Fields.h"
#include "engine/core/WhileAlive.h"
#include "services/platform/RewardedVideos.h"
#include <map>
#include <optional>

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

// Tells the events of a video, in the ways in which real ones go. VideoPlaceholder is its picture.
class RewardedVideosStandIn : public RewardedVideos, public Entity {
public:
    double seconds = 1.5; // of a video

    void SetCase(VideoCase next);
    bool IsPlaying() const { return video.has_value(); }
    float Progress() const;
    // Before its end there is no reward.
    void Close();

    void SetConsent(bool given) override { hasConsent = given; }
    void SetMetadata(const std::string& key, const std::string& value) override { metadata[key] = value; }
    void Start(const std::string& appKey, const std::string& adUnit) override;
    bool IsAvailable() const override;
    void Show(const std::string& placement) override;
    void Pause(bool paused) override;
    void Validate() override;

    // For tests.
    bool hasConsent = false;
    std::map<std::string, std::string> metadata;

private:
    struct Video {
        std::string placement;
        VideoCase kind;
        double length, playedBefore = 0;
        std::optional<double> playsSince = {}; // none while it is paused

        double Played() const;
    };

    void After(int milliseconds, std::function<void()> action);
    void End();

    VideoCase kind = VideoCase::RewardedThenClosed;
    bool isStarted = false;
    std::optional<Video> video;
    Latest ending;
};
