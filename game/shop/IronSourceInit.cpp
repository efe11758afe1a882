/*
 * Plays a video for a reward and, once the reward is reported, passes it to the backend with the
 * kind of ad, the given id and the caller's callback.
 */
#include "game/shop/IronSourceInit.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/VideoRequests.h"
#include "game/shell/MVManagers.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/ui/MVMessage.h"

void IronSourceInit::CannotShowVideoError() {
    MVMessage::ShowMessage(Localized("show_rewarded_video"), Localized("rewarded_video_issue"))
        .AddOk()
        .SetMessageIcon(MessageIcons::ALPHA)
        .EnqeueMVMessageInstance();
}

void IronSourceInit::ShowRewardedVideoButtonClicked(AdType adType, const std::string& id,
                                                    Callback<> onCompleteAction) {
    // Without a video to show, the call ends quietly and onCompleteAction is not run.
    if (!CanShowVideo()) return;
    RewardedVideos& videos = Services::RewardedVideos();
    // One video at a time, and one reward for it.
    videos.onRewarded.Replace([=, &videos](const RewardedVideos::Reward& reward) {
        videos.onRewarded.RemoveAll();
        MVManagers::Backend().videos->ViewAd(adType, reward.name, id, onCompleteAction);
    });
    // Comes after the handler is in place, so that no reward can be missed.
    videos.Show(std::string(NameOf(adType)));
}
