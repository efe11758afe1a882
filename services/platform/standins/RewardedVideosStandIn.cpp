#include "services/platform/standins/RewardedVideosStandIn.h"
#include "engine/core/Log.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/core/time/Clock.h"
#include <utility>

void RewardedVideosStandIn::After(int milliseconds, std::function<void()> action) {
    MainQueue::After(milliseconds, std::move(action), this);
}

void RewardedVideosStandIn::SetCase(VideoCase next) {
    bool wasAvailable = IsAvailable();
    kind = next;
    if (IsAvailable() != wasAvailable) After(0, [this] { onAvailability.Raise(IsAvailable()); });
}

void RewardedVideosStandIn::Start(const std::string&, const std::string&) {
    isStarted = true;
    After(0, [this] { onAvailability.Raise(IsAvailable()); });
}

bool RewardedVideosStandIn::IsAvailable() const {
    return isStarted && kind != VideoCase::NoneAvailable && !video;
}

void RewardedVideosStandIn::Validate() {
    Log::Plain(std::string("Rewarded videos are ") + (isStarted ? "" : "not ") + "started, consent was " +
               (hasConsent ? "" : "not ") + "given");
}

void RewardedVideosStandIn::Show(const std::string& placement) {
    if (!IsAvailable() || kind == VideoCase::ShowFailed) {
        After(0, [this] { onShowFailed.Raise(509, "no video to show"); });
        return;
    }
    After(0, [this] {
        onOpened.Raise();
        onStarted.Raise();
    });
    video = Video{placement, kind, kind == VideoCase::NeverRewarded ? 20 : seconds};
    Pause(false);
}

double RewardedVideosStandIn::Video::Played() const {
    return playedBefore + (playsSince ? Clock::RealSeconds() - *playsSince : 0);
}

float RewardedVideosStandIn::Progress() const {
    return video ? float(std::min(video->Played() / video->length, 1.0)) : 0;
}

void RewardedVideosStandIn::Pause(bool paused) {
    if (!video) return;
    video->playedBefore = video->Played();
    video->playsSince.reset();
    ending.Drop();
    if (paused) return;
    video->playsSince = Clock::RealSeconds();
    After(int((video->length - video->playedBefore) * 1000), ending.Only(this, &RewardedVideosStandIn::End));
}

void RewardedVideosStandIn::End() {
    Video ended = *video;
    auto reward = [this, ended] { onRewarded.Raise({ended.placement, "Reward", 1}); };
    if (ended.kind != VideoCase::ClosedEarly) onEnded.Raise();
    if (ended.kind == VideoCase::RewardedThenClosed) reward();
    Close();
    if (ended.kind == VideoCase::ClosedThenRewarded) After(500, reward);
}

void RewardedVideosStandIn::Close() {
    if (!std::exchange(video, {})) return;
    ending.Drop();
    onClosed.Raise();
}
