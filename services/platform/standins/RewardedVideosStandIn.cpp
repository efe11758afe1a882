#include "services/platform/standins/RewardedVideosStandIn.h"
#include "engine/core/Log.h"
#include "engine/core/threads/MainQueue.h"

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

bool RewardedVideosStandIn::IsAvailable() const { return isStarted && kind != VideoCase::NoneAvailable; }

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
    int length = kind == VideoCase::NeverRewarded ? 20000 : 1500;
    if (kind != VideoCase::ClosedEarly) After(length, [this] { onEnded.Raise(); });
    auto close = [this] { onClosed.Raise(); };
    auto reward = [this, placement] { onRewarded.Raise({placement, "Reward", 1}); };
    if (kind == VideoCase::RewardedThenClosed) After(length, reward);
    After(length + 100, close);
    if (kind == VideoCase::ClosedThenRewarded) After(length + 500, reward);
}
