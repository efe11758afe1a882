#include "engine/core/threads/MainQueue.h"
#include "engine/scene/SceneClass.h"
#include "engine/scene/motion/Routines.h"
#include "engine/scene/motion/Tween.h"
#include "tests/EngineTest.h"
#include <chrono>

class Sequencer : public Component {
public:
    Routine CountIE(int times, double seconds) {
        while (times-- > 0) {
            ++count;
            co_await Seconds(seconds);
        }
        hasEnded = true;
    }
    Routine OuterIE() {
        co_await CountIE(2, 1);
        co_await FailIE();
        co_await Until([this] { return count >= 3; });
        co_await RealSeconds(1);
        outerHasEnded = true;
    }
    Routine FailIE() {
        co_await NextFrame();
        throw Error("on purpose");
    }
    Routine LeaveIE() {
        object->SetActive(false);
        ++count;
        co_await NextFrame();
        ++count;
    }

    int count = 0;
    bool hasEnded = false, outerHasEnded = false;
};
REGISTER_COMPONENT(Sequencer);

class SequenceTest : public EngineTest {
protected:
    Object& object = Object::Create("object");
    Sequencer& sequencer = object.Add<Sequencer>();
};

TEST_F(SequenceTest, WaitsFollowTheirClocks) {
    ExpectError("on purpose");
    sequencer.Start(sequencer.OuterIE());
    EXPECT_EQ(sequencer.count, 1);
    Pass(1.1);
    EXPECT_EQ(sequencer.count, 2);
    Clock::SetTimeScale(0);
    Pass(5);
    EXPECT_FALSE(sequencer.hasEnded);
    Clock::SetTimeScale(2);
    Pass(0.6);
    EXPECT_TRUE(sequencer.hasEnded);
    sequencer.count = 3;
    Clock::SetTimeScale(0);
    Pass(0.9);
    EXPECT_FALSE(sequencer.outerHasEnded);
    Pass(0.3);
    EXPECT_TRUE(sequencer.outerHasEnded);
}

TEST_F(SequenceTest, EndWithTheirObject) {
    auto counting = sequencer.Start(sequencer.CountIE(100, 0.1));
    sequencer.SetEnabled(false);
    Pass(0.25);
    EXPECT_EQ(sequencer.count, 3);
    object.SetActive(false);
    EXPECT_FALSE(counting.IsRunning());
    object.SetActive(true);
    Pass(1);
    EXPECT_EQ(sequencer.count, 3);
    sequencer.Start(sequencer.LeaveIE());
    Pass(1);
    EXPECT_EQ(sequencer.count, 4);
    EXPECT_FALSE(sequencer.Start(sequencer.CountIE(1, 1)).IsRunning());
    EXPECT_EQ(sequencer.count, 4);
}

TEST_F(SequenceTest, StopAlone) {
    auto a = sequencer.Start(sequencer.CountIE(5, 1)), b = sequencer.Start(sequencer.CountIE(5, 1));
    sequencer.Stop(a);
    EXPECT_FALSE(a.IsRunning());
    EXPECT_TRUE(b.IsRunning());
}

TEST_F(SequenceTest, TweensReadTheirStartWhenTheDelayIsOver) {
    std::vector<std::string> order;
    Tweens::MoveLocal(object, {10, 0, 0}, 1)
        .Delay(1)
        .OnStart([&] { order.push_back("start"); })
        .OnComplete([&] {
            order.push_back("complete at " + std::to_string(int(object.transform.LocalPosition().x)));
        });
    Pass(0.5);
    object.transform.SetLocalPosition({6, 0, 0});
    Pass(1);
    EXPECT_NEAR(object.transform.LocalPosition().x, 8, 0.1);
    Pass(1);
    EXPECT_EQ(order, (std::vector<std::string>{"start", "complete at 10"}));
    EXPECT_FALSE(Tweens::IsTweened(object));
}

TEST_F(SequenceTest, TheLaterTweenWinsAndDeathIsSilent) {
    int completed = 0;
    auto count = [&] { ++completed; };
    Tweens::Scale(object, 5, 1).OnComplete(count);
    Tweens::Scale(object, 3, 1).OnComplete(count);
    Pass(1.1);
    EXPECT_EQ(object.transform.LocalScale(), Vec3(3));
    EXPECT_EQ(completed, 2);
    Tweens::Call(&object, 1, count);
    Tweens::Scale(object, 2, 1).Unscaled().OnComplete(count);
    Tweens::Cancel(object);
    Tweens::Call(&object, 1, count);
    Pass(0.5);
    object.Destroy();
    Pass(2);
    EXPECT_EQ(completed, 2);
}

TEST_F(SequenceTest, WhatSpringsToNothingDoesNotTurnOver) {
    Tweens::Scale(object, 0, 1).With(Ease::Spring);
    for (float scale = 1; Tweens::IsTweened(object); scale = object.transform.LocalScale().x) {
        ASSERT_GE(scale, 0);
        Frames(1);
    }
}

TEST_F(SequenceTest, TimersRunOnRealTimeInALaterFrame) {
    int runs = 0;
    Clock::SetTimeScale(0);
    MainQueue::After(0, [&] {
        ++runs;
        MainQueue::After(0, [&] { ++runs; });
    });
    MainQueue::After(100, [&] { runs += 10; }, &object);
    EXPECT_EQ(runs, 0);
    Frames(1);
    EXPECT_EQ(runs, 1);
    object.Destroy();
    Pass(1);
    EXPECT_EQ(runs, 2);
}

TEST_F(SequenceTest, TenMinutesPassInAnInstant) {
    auto start = std::chrono::steady_clock::now();
    sequencer.Start(sequencer.CountIE(600, 1));
    Pass(600.5);
    EXPECT_GE(sequencer.count, 590);
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(1));
}
