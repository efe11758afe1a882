#include "engine/core/threads/Background.h"
#include "engine/core/time/Clock.h"
#include <gtest/gtest.h>
#include <thread>

namespace {

using MaybeText = std::optional<std::string>;

class BackgroundTest : public testing::Test {
protected:
    BackgroundTest() { Clock::UseVirtualTime(0); }
    ~BackgroundTest() override { MainQueue::Clear(); }

    static void Frame(double length = 0.1) {
        Background::WaitUntilIdle();
        Clock::BeginFrame(length);
        MainQueue::Run();
    }
    // What became of the task, as its continuation saw it.
    static std::string Outcome(const Task<std::string>& task) {
        std::string outcome = "nothing";
        task.Then([&](const Task<std::string>& task) {
            EXPECT_TRUE(MainQueue::IsMainThread());
            static const char* const states[] = {"under way", "value ", "no value ", "cancelled", "failed "};
            outcome = states[int(task.State())];
            if (task.HasValue())
                outcome += task.Value();
            else if (task.State() != TaskState::Cancelled)
                outcome += task.Problem();
            if (task.Code()) outcome += " " + std::to_string(task.Code());
        });
        EXPECT_EQ(outcome, "nothing");
        Frame();
        return outcome;
    }
};

// Holds a piece of work until it is stopped, however often.
struct Gate {
    std::shared_ptr<std::atomic<bool>> isOpen = std::make_shared<std::atomic<bool>>();

    void Wait() const { isOpen->wait(false); }
    void operator()() const {
        *isOpen = true;
        isOpen->notify_all();
    }
};

TEST_F(BackgroundTest, TasksEndInFourWays) {
    EXPECT_EQ(Outcome(Background::Run([] { return MaybeText("five"); })), "value five");
    EXPECT_EQ(Outcome(Background::Run([] { return MaybeText(); })), "no value ");
    EXPECT_EQ(Outcome(Background::Run([]() -> MaybeText { throw NoValue("NotFound", 404); })),
              "no value NotFound 404");
    EXPECT_EQ(Outcome(Background::Run([]() -> MaybeText { throw std::runtime_error("bad"); })), "failed bad");
    Gate gate;
    auto work = [=] {
        gate.Wait();
        return MaybeText("late");
    };
    auto cancelled = Background::Run(work, gate);
    cancelled.Cancel();
    Frame();
    EXPECT_EQ(cancelled.State(), TaskState::Cancelled);
    EXPECT_THROW(Task<std::string>().Value(), Error);
}

TEST_F(BackgroundTest, ValuesAreConverted) {
    auto length = [](MaybeText text) {
        return Background::Run([=] { return text; }).Map([](const std::string& text) {
            if (text.empty()) throw Error("empty");
            return text == "none" ? std::nullopt : std::optional(std::to_string(text.size()));
        });
    };
    EXPECT_EQ(Outcome(length("four")), "value 4");
    EXPECT_EQ(Outcome(length("none")), "no value ");
    EXPECT_EQ(Outcome(length("")), "failed empty");
    EXPECT_EQ(Outcome(length({})), "no value ");
}

TEST_F(BackgroundTest, AFrameWaitsForWorkButNotForDelays) {
    auto slow = Background::Run([] {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        return MaybeText("done");
    });
    Frame();
    EXPECT_TRUE(slow.IsDone());

    auto delayed = Background::Run([] {
        Background::Delay(250);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        return MaybeText("done");
    });
    for (int frame = 1; frame <= 4; ++frame) {
        Frame();
        EXPECT_EQ(delayed.IsDone(), frame == 4) << frame; // its time comes in the third one
    }
}

TEST_F(BackgroundTest, ATimeLimitCancelsAndStopsTheWork) {
    Gate gate;
    auto silent = Background::Run(
        [=] {
            Background::HeldBack guard;
            gate.Wait();
            return MaybeText("late");
        },
        gate);
    silent.CancelAfter(150);
    Frame();
    EXPECT_FALSE(silent.IsDone());
    Frame();
    Frame();
    EXPECT_EQ(silent.State(), TaskState::Cancelled);
    EXPECT_TRUE(*gate.isOpen) << "the work was not stopped";
    Frame();
    EXPECT_EQ(silent.State(), TaskState::Cancelled);
}

TEST_F(BackgroundTest, TheEndWakesAndStopsWhatIsUnderWay) {
    Gate gate;
    std::atomic<int> ended = 0;
    Background::Start(
        [&] {
            Background::Delay(1000000);
            ++ended;
        },
        {});
    Background::Start(
        [&] {
            gate.Wait();
            ++ended;
        },
        gate);
    Background::End();
    EXPECT_EQ(ended, 2);
}

}
