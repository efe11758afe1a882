#include "game/race/ghost/Replay.h"
#include "game/core/storage/LoadHelper.h"
#include <gtest/gtest.h>

static Replay Recording(size_t samples, size_t specialSamples = 0) {
    Replay replay;
    for (size_t i = 0; i < samples; ++i) {
        replay.positionList.emplace_back(Vec3(i, 1, 2));
        replay.forwardList.emplace_back(Vec3(0.6f, -0.8f, 0));
        replay.wheelforwardList.push_back(350);
        replay.timeStampList.push_back(float(i) * 0.04f);
    }
    replay.specialPositionList.resize(specialSamples);
    replay.specialForwardList.resize(specialSamples);
    replay.endTime = 27.41f;
    replay.playerID = "ghostPlayer";
    replay.carID = "ghostCar";
    replay.specialEventTime = {1.5f};
    return replay;
}

static Ptr<Replay> Read(const std::string& bytes) { return LoadHelper::CastBytesToObject<Replay>(bytes); }

TEST(ReplayTest, AFileHoldsTheWholeRecording) {
    std::string bytes = Recording(3, 3).ToBytes();
    // Twelve parts: counts, three samples, two numbers, two texts, one event, and three special samples.
    EXPECT_EQ(bytes.size(),
              4 * 4 + 3 * (12 + 8 + 4 + 4) + 8 + (4 + 11) + (4 + 8) + (4 + 4) + 4 + 2 * 4 + 3 * (12 + 8));
    EXPECT_EQ(bytes.substr(0, 8), std::string("\3\0\0\0\0\0\0\0", 8));
    auto replay = Read(bytes);
    ASSERT_TRUE(replay);
    EXPECT_EQ(replay->positionList[2].V3(), Vec3(2, 1, 2));
    EXPECT_EQ(replay->endTime, 27.41f);
    EXPECT_EQ(replay->playerID, "ghostPlayer");
    EXPECT_EQ(replay->carID, "ghostCar");
    EXPECT_EQ(replay->specialEventTime, std::vector{1.5f});
    EXPECT_EQ(replay->specialForwardList.size(), 3u);
    EXPECT_EQ(replay->ToBytes(), bytes);
}

TEST(ReplayTest, DirectionsComeBackLevelOrUphill) {
    Vec3 uphill = Recording(1).forwardList[0].V3();
    EXPECT_NEAR(uphill.y, 0.8f, 1e-5f);
    EXPECT_EQ(Replay::Vector3NormalSerializer(Vec3(3, 0, 4)).V3(), Vec3(3, 0, 4));
    EXPECT_EQ(Replay::Vector3NormalSerializer(Vec3(NAN, 0, 0)).V3().y, 0);
}

TEST(ReplayTest, WhatIsNoWholeRecordingIsNone) {
    std::string whole = Recording(3).ToBytes();
    for (size_t size = 0; size < whole.size(); ++size) EXPECT_FALSE(Read(whole.substr(0, size))) << size;
    EXPECT_FALSE(Read(whole + "x"));
    for (const char* count : {"\x7f\xff\xff\xff", "\xff\xff\xff\x7f", "\4\0\0\0"})
        EXPECT_FALSE(Read(std::string(count, 4) + whole.substr(4)));

    EXPECT_FALSE(Read(Recording(0).ToBytes()));
    std::function<void(Replay&)> damages[] = {
        [](Replay& replay) { replay.positionList.pop_back(); },
        [](Replay& replay) { replay.forwardList.pop_back(); },
        [](Replay& replay) { replay.wheelforwardList.push_back(0); },
        [](Replay& replay) { replay.timeStampList.clear(); },
        [](Replay& replay) { replay.specialForwardList.pop_back(); },
    };
    for (auto& damage : damages) {
        Replay replay = Recording(3, 3);
        damage(replay);
        EXPECT_FALSE(Read(replay.ToBytes()));
    }
}
