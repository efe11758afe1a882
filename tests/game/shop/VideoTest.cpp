#include "engine/audio/AudioSource.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/ui/IronSourceInit.h"
#include "game/ui/MVMessage.h"
#include "tests/game/shop/ShopTest.h"
#include <algorithm>

class VideoTest : public ShopTest {
protected:
    static int Told() { return Requests("LogEventRequest_view_ad"); }
    static bool HasMusic() {
        return std::ranges::any_of(
            MVManagers::instance->mvSoundManager->object->GetAllInChildren<AudioSource>(),
            [](AudioSource* source) { return source->loop && source->IsPlaying() && source->volume > 0; });
    }
};

TEST_F(VideoTest, TheBackendIsToldOnceOrNotAtAllAndTheMusicComesBack) {
    using enum VideoCase;
    const std::tuple<VideoCase, double, int> plays[] = {
        {RewardedThenClosed, 30, 1}, {ClosedThenRewarded, 30, 1}, {RewardedThenClosed, 0.5, 0},
        {NeverRewarded, 18, 0},      {NeverRewarded, 19, 1},      {ShowFailed, 1, 0},
        {NoneAvailable, 1, 0}};
    for (auto [video, closedAfter, told] : plays) {
        SCOPED_TRACE(std::string(NameOf(video)) + " " + std::to_string(closedAfter));
        services.videos.SetCase(video);
        int before = Told();
        IronSourceInit::ShowRewardedVideoButtonClicked(AdType::SCANNER_RECHARGE, "", {});
        Pass(closedAfter);
        if (video == NeverRewarded) EXPECT_FALSE(HasMusic());
        if (IsSeen("VideoScreen")) Tap("CloseVideo");
        Pass(4);
        EXPECT_EQ(Told() - before, told);
        EXPECT_TRUE(HasMusic());
        EXPECT_FALSE(IsSeen("VideoScreen") || IsSeen("Busy"));
    }
}

TEST_F(VideoTest, APausedVideoWaitsAndOnlyAKnownPlacementCounts) {
    IronSourceInit::ShowRewardedVideoButtonClicked(AdType::DOUBLE_TOOLBOX, "", {});
    IronSourceInit::instance->OnPaused(true);
    Pass(5);
    SavePicture("video");
    ASSERT_TRUE(IsSeen("VideoScreen"));
    Tap("CloseVideo");
    services.videos.onRewarded.Raise({"shop_toolbox", "Reward", 1});
    Pass(1);
    EXPECT_EQ(Told(), 0);
    for (int i = 0; i < 2; ++i) services.videos.onRewarded.Raise({"SHOP_TOOLBOX", "Reward", 1});
    Pass(1);
    EXPECT_EQ(Told(), 1);
    EXPECT_TRUE(MVMessage::IsShowingToolbox());
}

TEST_F(VideoTest, TheRewardWaitsForTheConnection) {
    IronSourceInit::ShowRewardedVideoButtonClicked(AdType::SHOP_TOOLBOX, "", {});
    Switches::Run("offline");
    Pass(10);
    Switches::Run("online");
    Pass(10);
    EXPECT_TRUE(MVMessage::IsShowingToolbox());
}

TEST_F(VideoTest, TheFreeToolboxCountsDownAndComesAgainWithTheNextDaysOffers) {
    MVMessage::canShowPlayerMessages = false; // the toolbox stays in the queue
    OpenShop();
    services.videos.SetCase(VideoCase::NoneAvailable);
    Tap("FreeToolbox");
    EXPECT_EQ(Messages().at(0).message, Localized("rewarded_video_issue"));
    MVMessage::instance->ForgetWaitingMessages();
    services.videos.SetCase(VideoCase::RewardedThenClosed);
    Tap("FreeToolbox");
    Tap("CloseVideo", 3);
    EXPECT_EQ(Words("FreeToolbox"), "Watch a video") << "not watched";
    services.backend.disturbed["view_ad"].delay = 2000;
    Tap("FreeToolbox", 2);
    EXPECT_NE(Words("FreeToolbox"), "Watch a video") << "already watched";
    CloseShop(); // before the answer
    Pass(4);
    EXPECT_TRUE(Messages().at(0).toolbox);
    OpenShop();
    EXPECT_EQ(Words("FreeToolbox"), "In 3h 59m");

    Ref<ShopButton> deal = &Card(Deal());
    Switches::Run("clock 1440");
    Reload();
    Pass(1);
    EXPECT_EQ(Words("FreeToolbox"), "Watch a video");
    MVMessage::instance->ForgetWaitingMessages();
    Pass(2);
    EXPECT_FALSE(deal) << "the shop is still open";
}
