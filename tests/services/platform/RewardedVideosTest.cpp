#include "engine/core/threads/MainQueue.h"
#include "engine/core/time/Clock.h"
#include "services/platform/standins/RewardedVideosStandIn.h"
#include <gtest/gtest.h>

namespace {

// What is told, with the second in which it was, from the moment of Show on.
std::string Play(VideoCase kind) {
    Clock::UseVirtualTime(0);
    MainQueue::Clear();
    RewardedVideosStandIn videos;
    std::string told;
    auto note = [&](const char* word) { told += word + std::to_string(int(Clock::RealSeconds())) + " "; };
    videos.onOpened.Add([&] { note("opened"); });
    videos.onEnded.Add([&] { note("ended"); });
    videos.onRewarded.Add([&](const RewardedVideos::Reward& reward) { note(reward.placement.c_str()); });
    videos.onClosed.Add([&] { note("closed"); });
    videos.onShowFailed.Add([&](int, const std::string&) { note("failed"); });
    videos.Start("key", "rewardedvideo");
    videos.SetCase(kind);
    videos.Show("PRIZE");
    EXPECT_EQ(told, "") << "nothing is told inside Show";
    for (int i = 0; i < 300; ++i) {
        MainQueue::Run();
        Clock::BeginFrame(0.1);
    }
    return told;
}

TEST(RewardedVideos, TellTheirEventsInTheWaysOfRealOnes) {
    EXPECT_EQ(Play(VideoCase::RewardedThenClosed), "opened0 ended1 PRIZE1 closed1 ");
    EXPECT_EQ(Play(VideoCase::ClosedThenRewarded), "opened0 ended1 closed1 PRIZE2 ");
    EXPECT_EQ(Play(VideoCase::NeverRewarded), "opened0 ended20 closed20 ");
    EXPECT_EQ(Play(VideoCase::ClosedEarly), "opened0 closed1 ");
    EXPECT_EQ(Play(VideoCase::ShowFailed), "failed0 ");
    EXPECT_EQ(Play(VideoCase::NoneAvailable), "failed0 ");
}

}
