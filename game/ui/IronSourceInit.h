#pragma once
#include "engine/core/Event.h"
#include "engine/core/Ptr.h"
#include "engine/core/time/DateTime.h"
#include "engine/files/Guid.h"
#include "game/backend/Callback.h"
#include "game/core/DelayedActionHandler.h"
#include "game/data/Enums.h"
#include "services/platform/RewardedVideos.h"

struct Toolbox;

// Plays rewarded videos, and tells the backend of each one that was watched.
class IronSourceInit : public DelayedActionHandler {
public:
    static constexpr const char* AdIconString = "<sprite index=20> ";
    static inline Ref<IronSourceInit> instance;

    Event<> onVideoOver; // closed or failed, whether or not a reward follows
    static inline Event<AdType> onRewardGranted;

    static bool CanShowVideo();
    static void CannotShowVideoError();
    // onCompleteAction runs once the backend has granted the reward. The id is of the car, mission or
    // toolbox. Without an onError the player is told why there is no reward.
    static void ShowRewardedVideoButtonClicked(AdType adType, const std::string& id,
                                               Callback<> onCompleteAction, OnFailed onError = {});
    // From the button until the video is over.
    bool IsPlaying() const { return isPlaying; }
    static void OutputDebugInformation();
    void ForgetPlayer() { CurrentRewardedVideoPlay = nullptr; }

    void OnStarted() override;
    void OnPaused(bool isPaused) override;

private:
    // The reward may be told before or after the video is closed.
    struct RewardedVideoPlay {
        std::string Id;
        Callback<> OnCompleteAction;
        OnFailed OnError;
        ::AdType AdType = ::AdType::NOT_SET;
        std::string Reward = "";
        bool HasReceivedRewardedVideoAdClosedEvent = false, HasReceivedRewardedVideoAdRewardedEvent = false;
        Guid PlayId = Guid::Random();
        DateTime AdWatchStartTime = DateTime::UtcNow();

        // They answer whether the other event has come too.
        bool OnRewardedVideoAdRewardedEvent(::AdType adType, const std::string& reward);
        bool OnFakeRewardedVideoAdRewardedEvent(const std::string& reward);
        bool OnRewardedVideoAdClosedEvent();
        bool IsReadyForGivingReward() const {
            return HasReceivedRewardedVideoAdClosedEvent && HasReceivedRewardedVideoAdRewardedEvent;
        }
    };

    void Subscribe(RewardedVideos& videos);
    // The name with the id of the play under way, for the log.
    std::string Stamped(const std::string& name) const;
    void OnRewarded(const RewardedVideos::Reward& reward);
    void OnClosed();
    void EndUnrewarded();
    void PostHandOver();
    void WaitForRewardEventOrTimeout();
    void OnReadyToReceiveReward();
    static void OnRewardGranted(::AdType adType, const Ptr<Toolbox>& toolbox);

    Ptr<RewardedVideoPlay> CurrentRewardedVideoPlay;
    bool isPlaying = false;
};
