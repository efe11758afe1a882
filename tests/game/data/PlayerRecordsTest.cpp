#include "tests/game/PlayerTest.h"

#include "engine/files/Records.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/data/GameSparksMetaSettings.h"
#include "services/backend/rules/Progression.h"

class PlayerRecordsTest : public PlayerTest {
protected:
    PlayerRecordsTest() { SignIn(); }

    static PlayerDriverProgressionLevel TrackOf(const char* text) {
        return *Records::FromJson<PlayerDriverProgressionLevel>(Json::Parse(text).value());
    }
};

TEST_F(PlayerRecordsTest, StepsDivideALevelEvenly) {
    auto track = TrackOf(R"({"xp": 1100, "progression":
        {"level": 4, "total_xp": 1500, "xp_to_next_level": 1000, "level_steps": [{}, {}, {}]}})");
    EXPECT_EQ(track.CurrentLevelXP(), 600);
    EXPECT_EQ(track.StepXPAmount(), 250);
    EXPECT_NEAR(track.CurrentStepPercentage(), 0.4, 1e-5);
    EXPECT_FALSE(track.IsNextRewardLevel());
    track.xp = 1260;
    EXPECT_TRUE(track.IsNextRewardLevel());
    track.progression.xp_to_next_level = 0;
    EXPECT_EQ(track.CurrentLevelXPPercentage(), 1);
}

TEST_F(PlayerRecordsTest, RewardsAreClaimedInTheOrderOfTheTrack) {
    // Level 10 has the steps 21 and 22.
    auto track = TrackOf(R"({"progression": {"level": 12},
        "unclaimedSteps": [{"step": 22, "rewards": [{"tools": 5}, {"greens": 1}]}, {"step": 23, "rewards": [{}]}],
        "unclaimedLevelRewards": [{"step": 10, "rewards": [{}]}, {"step": 11, "rewards": [{}]}]})");
    EXPECT_EQ(track.GetLevel(), 10);
    EXPECT_FALSE(track.IsLowestStepLevel());
    EXPECT_EQ(track.GetCurrentUnclaimedLevel(), 10);
    EXPECT_NEAR(track.GetCurrentUnclaimedXPPercent(), 2.0 / 3, 1e-5);
    for (int reward : {1, 7}) track.RemoveUnclaimedStepReward(22, reward);
    EXPECT_TRUE(track.IsStepRewardClaimed(22, 1));
    EXPECT_TRUE(track.IsStepUnclaimed(22));
    track.RemoveUnclaimedStepReward(22, 0);
    EXPECT_FALSE(track.IsStepUnclaimed(22));
    EXPECT_TRUE(track.IsLowestStepLevel());
    EXPECT_EQ(track.GetCurrentUnclaimedLevel(), 11);
    track =
        TrackOf(R"({"progression": {"level": 99}, "unclaimedLevelRewards": [{"step": 98}, {"step": 99}]})");
    EXPECT_EQ(track.GetLevel(), 98) << "there is no level after the last one";
}

TEST_F(PlayerRecordsTest, VideosHaveTheirLimitsAndNeedAConnection) {
    int64_t now = Backend().GetCurrentTime().ToEpoch();
    PlayerAds ads{.shop_toolbox = now - 1, .scanner_recharge = now, .mission_renew = 3, .double_toolbox = 99};
    Backend().settings->monetization.mission_renew = 3;
    Backend().settings->monetization.double_toolbox = -1;
    EXPECT_TRUE(ads.CanViewAd(AdType::SHOP_TOOLBOX));
    EXPECT_FALSE(ads.CanViewAd(AdType::SCANNER_RECHARGE));
    EXPECT_FALSE(ads.CanViewAd(AdType::MISSION_RENEW));
    EXPECT_TRUE(ads.CanViewAd(AdType::DOUBLE_TOOLBOX));
    services.backend.Disconnect();
    EXPECT_FALSE(ads.CanViewAd(AdType::DOUBLE_TOOLBOX));
}

TEST_F(PlayerRecordsTest, WhatAFriendDidIsNewsForADay) {
    Social race{.socialType = "RACE",
                .raceKey = "onboarding_race1",
                .racePosition = 0,
                .timeStamp = Backend().GetCurrentTime().ToEpoch() - 23 * 3600000};
    EXPECT_EQ(race.GetSocialString(), "1<sup>st</sup> in FIRST LAPS");
    race.timeStamp -= 2 * 3600000;
    EXPECT_EQ(race.GetSocialString(), "");
}

TEST_F(PlayerRecordsTest, AClaimLeavesTheTrackAlsoWhileItIsClosedAndAResetEmptiesIt) {
    services.backend.Change([](Call& call) { Progression::AddXp(call, 100); });
    Switches::Run("debug on");
    Pass(1);
    ASSERT_TRUE(Player().driver_progression->IsStepUnclaimed(1));
    Backend().progression->ClaimDriverProgressionStep(1, 0, {});
    Pass(1);
    EXPECT_FALSE(Player().driver_progression->IsStepUnclaimed(1));
    EXPECT_TRUE(Player().driver_progression->IsStepUnclaimed(2));
    Backend().progression->ResetDriverProgression();
    Pass(1);
    EXPECT_EQ(Player().driver_progression->AmountOfUnclaimedRewards(), 0);
}
