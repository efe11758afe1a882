#include "game/race/ghost/GhostPath.h"
#include <gtest/gtest.h>

// Along the X axis, ten units a second, with a sample each second.
static Ptr<Replay> StraightRun() {
    auto replay = Make<Replay>();
    for (float time : {0, 1, 2, 3, 4}) {
        replay->positionList.emplace_back(Vec3(10 * time, 0, 0));
        replay->forwardList.emplace_back(Right);
        replay->wheelforwardList.push_back(190);
        replay->timeStampList.push_back(time);
    }
    return replay;
}

TEST(GhostPathTest, ItGoesOnBetweenSamplesAndEndsWithThem) {
    GhostPath path(StraightRun(), 0.5f);
    path.Advance(1);
    EXPECT_EQ(path.Car().position, Vec3(5, 0, 0));
    EXPECT_NEAR(DeltaAngle(path.WheelYaw(), 10), 0, 0.01f);
    // One segment a step, however late it is.
    for (int step = 0; step < 3; ++step) {
        path.Advance(9);
        EXPECT_EQ(path.Car().position, Vec3(45, 0, 0));
        EXPECT_TRUE(path.IsPlaying());
    }
    path.Advance(9);
    EXPECT_FALSE(path.IsPlaying());
}

TEST(GhostPathTest, ItPointsDownASlope) {
    auto replay = StraightRun();
    replay->positionList[1].y = -10;
    GhostPath path(replay, 1);
    path.Advance(0.5f);
    EXPECT_LT(AngleBetween(path.Car().rotation * Forward, Vec3(1, -1, 0)), 0.1f);
}

TEST(GhostPathTest, EachSampleBringsOneEventAtMost) {
    auto replay = StraightRun();
    replay->specialEventTime = {0.2f, 0.4f};
    replay->specialPositionList = replay->positionList;
    replay->specialForwardList = replay->forwardList;
    GhostPath path(replay, 1);
    std::vector<bool> events, pulls;
    for (float time : {0.5f, 1.0f, 1.5f, 2.0f, 3.0f}) {
        events.push_back(path.Advance(time));
        pulls.push_back(path.Special().has_value());
    }
    EXPECT_EQ(events, (std::vector{false, true, false, true, false}));
    EXPECT_EQ(pulls, (std::vector{true, true, true, true, false}));
}

TEST(GhostPathTest, NonsenseInARecordingIsPassedOver) {
    for (float nonsense : {NAN, INFINITY, -3e38f, 1e12f}) {
        auto replay = StraightRun();
        replay->positionList[0].y = replay->positionList[1].x = replay->forwardList[2].z = nonsense;
        replay->wheelforwardList[1] = nonsense;
        GhostPath path(replay, 1);
        for (float time : {0.5f, 1.5f, 2.5f, 3.5f}) {
            path.Advance(time);
            EXPECT_TRUE(IsFinite(path.Car()) && IsFinite(path.WheelYaw()) && IsFinite(path.WheelRotation()));
            EXPECT_LT(std::abs(path.Car().position.x), 36);
        }
        EXPECT_EQ(path.Car().position, Vec3(35, 0, 0));
    }
}
