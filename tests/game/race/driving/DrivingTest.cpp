#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/effects/Effects.h"
#include "engine/ui/input/Input.h"
#include "game/core/sound/SoundSource.h"
#include "game/race/DizivUzerCamera.h"
#include "game/track/Course.h"
#include "tests/game/race/driving/TrialTest.h"
#include <glm/geometric.hpp>

class DrivingTest : public TrialTest {
protected:
    static const Course& Road() { return *Race().currentLevelObj->object->GetInChildren<Course>(); }
    static Course::Slice RoadAtCar() {
        return Road().At(Road().Road().Project(Driven().GetTransform().Position()));
    }
    // Of the car's middle, beyond the edge of the road.
    static float Astray() {
        Course::Slice road = RoadAtCar();
        return glm::distance(Driven().GetTransform().Position(), road.middle) - road.halfWidth;
    }
    // Lets go soon after the marks have passed, and holds again towards the end of the bend.
    static Thumb::Habit LettingGoAtMarks() {
        return [isWarned = false, isDown = true]() mutable {
            const Spline& road = Road().Road();
            double here = road.Project(Driven().GetTransform().Position()), length = road.Length();
            double way = Race().reverseRun ? -1 : 1, unit = way / length;
            for (auto* mark : Object::FindAnywhere("BrakeMarks")->GetAllInChildren<Renderer>()) {
                double behind = (here - road.Project(mark->WorldBounds().center)) * way * length;
                isWarned |= behind > 9 && behind < 12;
            }
            if (Road().IsSharpAt(here) && !Road().IsSharpAt(here + 16 * unit) &&
                !Road().IsSharpAt(here + 22 * unit))
                isWarned = false;
            return isDown = !isWarned || Driven().CurrentSpeedRaw() < (isDown ? 22 : 14);
        };
    }
};

TEST_F(DrivingTest, GoodTimingKeepsToTheRoadAndAHeldFingerIsClearlySlower) {
    for (const char* track : {"onboard0", "city0", "offroad2", "sport0"})
        for (bool reversed : {false, true}) {
            SCOPED_TRACE(std::string(track) + (reversed ? " reversed" : ""));
            float astray = -99;
            auto good =
                Trial(Trial::RaceOn(track, 1, reversed), Starter).Drive([&, habit = Habits::Skilled()] {
                    astray = std::max(astray, Astray());
                    return habit();
                });
            auto held = Trial(Trial::RaceOn(track, 1, reversed), Starter).Drive(Habits::Stubborn());
            auto marked = Trial(Trial::RaceOn(track, 1, reversed), Starter).Drive(LettingGoAtMarks());
            ASSERT_TRUE(good && held && marked);
            EXPECT_LT(astray, 0);
            EXPECT_LT(*marked, *good * 1.01f);
            EXPECT_GT(*held, *good + 2);
        }
}

TEST_F(DrivingTest, AMonsterTruckHasMarksOfItsOwn) {
    for (bool reversed : {false, true}) {
        auto drive = [&](Thumb::Habit habit) {
            return Trial(Trial::RaceOn("offroad2", 1, reversed, "monster"), Starter).Drive(habit).value();
        };
        EXPECT_LT(drive(LettingGoAtMarks()), drive(Habits::Skilled()) * 1.01f) << reversed;
    }
}

TEST_F(DrivingTest, NoFingerGetsACarBehindTheWallsOrKeepsItFromTheFinish) {
    const Trial::Stats cars[] = {Starter, {55, 42, 14}, {81, 90, 75}, {100, 40, 10}, {150, 150, 150}};
    const char* tracks[] = {"onboard0", "city0", "offroad2"};
    const double frameTimes[] = {1.0 / 60, 0.16, 1.0 / 30, 0.07};
    for (int run = 0; run < 12; ++run) {
        SCOPED_TRACE(run);
        Trial trial(Trial::RaceOn(tracks[run % 3], 1, run % 2 == 1), cars[run % 5]);
        auto habit = run < 5 ? Habits::Stubborn() : Habits::Erratic(run, 0.4f * float(run - 4));
        float astray = 0;
        auto watched = [&] {
            astray = std::max(astray, Astray());
            return habit();
        };
        EXPECT_TRUE(trial.Drive(watched, frameTimes[run % 4], 70));
        EXPECT_LT(astray, 6);
    }
}

TEST_F(DrivingTest, ACarInAHopelessPlaceIsSetBackOnTheRoad) {
    struct Mishap {
        const char* name;
        float sideways;
        Vec3 turn;
    };
    for (const Mishap& mishap : {Mishap{"on its roof", 0, {0, 0, 180}},
                                 {"nose to the wall", 8, {0, 90, 0}},
                                 {"the wrong way", 0, {0, 180, 0}},
                                 {"behind the wall", 18, {0, 0, 0}}})
        for (bool reversed : {false, true}) {
            SCOPED_TRACE(mishap.name);
            Trial trial(Trial::RaceOn("city0", 1, reversed), Starter);
            Thumb thumb(Habits::Stubborn());
            ASSERT_TRUE(DriveFor(thumb, 1.5f));
            Transform& car = Driven().GetTransform();
            car.SetPosition(RoadAtCar().At(mishap.sideways, 2));
            car.SetRotation(car.Rotation() * Euler(mishap.turn));
            Body().SetVelocity(Vec3(0));
            float time = Race().GetRaceTime(), progress = Race().laps.GetTotalRounds();
            EXPECT_TRUE(DriveUntil(
                thumb, [&] { return Race().laps.GetTotalRounds() > progress + 0.03f && Astray() < 0; }));
            EXPECT_LT(Race().GetRaceTime(), time + 10);
        }
}

TEST_F(DrivingTest, ACarThatWasSpunRoundBesideTheRoadIsSoonTurnedBack) {
    for (bool reversed : {false, true})
        for (float sideways : {-9.0f, 9.0f}) {
            Trial trial(Trial::RaceOn("city0", 1, reversed), Starter);
            Thumb thumb(Habits::Stubborn());
            ASSERT_TRUE(DriveFor(thumb, 1.5f));
            Transform& car = Driven().GetTransform();
            Vec3 ahead = car.Forward();
            car.SetPosition(RoadAtCar().At(sideways, 1));
            car.TurnInWorld(Up, 180);
            Body().SetVelocity(Vec3(0));
            ASSERT_TRUE(DriveFor(thumb, 1.2f));
            EXPECT_GT(glm::dot(car.Forward(), ahead), 0.5f);
        }
}

TEST_F(DrivingTest, ACarGetsPastWhatBlocksTheWholeRoad) {
    for (bool reversed : {false, true}) {
        Trial trial(Trial::RaceOn("city0", 1, reversed), Starter);
        Thumb thumb(Habits::Stubborn());
        ASSERT_TRUE(DriveFor(thumb, 1));
        const Transform& car = Driven().GetTransform();
        Transform& block = Place(R"(<template><object name="Block">
            <BoxCollider size="60 6 9"/></object></template>)")
                               .transform;
        block.SetRotation(car.Rotation());
        block.SetPosition(car.Position() + car.Forward() * 20.0f);
        EXPECT_TRUE(DriveUntil(thumb, [&] { return block.PointToLocal(car.Position()).z > 8; })) << reversed;
    }
}

TEST_F(DrivingTest, ACarIsHelpedUpASteepSlope) {
    Trial trial(Trial::RaceOn("city0"), Starter);
    Thumb thumb(Habits::Stubborn());
    ASSERT_TRUE(DriveFor(thumb, 0.5f));
    Transform& car = Driven().GetTransform();
    Transform& hill = Place(R"(<template><object name="Hill" tag="RaceRoad">
        <BoxCollider size="40 2 60"/></object></template>)")
                          .transform;
    hill.SetRotation(car.Rotation() * Euler({-50, 0, 0}));
    hill.SetPosition(car.Position() + hill.Forward() * 20.0f - hill.Up() * 1.2f);
    car.SetRotation(hill.Rotation());
    Body().SetVelocity(Vec3(0));
    float foot = car.Position().y;
    DriveFor(thumb, 5);
    EXPECT_GT(car.Position().y, foot + 10);
}

TEST_F(DrivingTest, TheLongestCarGetsOverARampsCrestAndIsNeverLiftedIntoIt) {
    for (float roll : {0.0f, 180.0f}) {
        Trial trial(Trial::RaceOn("city0"), {56, 45, 23, "longhaul"});
        Thumb thumb(Habits::Skilled());
        const Transform& ramp = Object::FindAnywhere("Ramp")->transform;
        Transform& car = Driven().GetTransform();
        ASSERT_TRUE(DriveUntil(thumb, [&] { return glm::distance(car.Position(), ramp.Position()) < 16; }));
        car.SetPosition(ramp.Position() + Up * (roll == 0 ? 1.7f : 3.5f));
        car.SetRotation(ramp.Rotation() * AngleAxis(roll, Forward));
        Body().SetVelocity(Vec3(0));
        DriveFor(thumb, roll == 0 ? 3 : 5);
        EXPECT_GT(ramp.PointToLocal(car.Position()).z, 12) << roll;
    }
}

TEST_F(DrivingTest, ACarThatIsLetGoComesToAStand) {
    Trial trial(Trial::RaceOn("city0"), Starter);
    Thumb thumb([] { return Race().GetRaceTime() < 1; });
    DriveFor(thumb, 25);
    EXPECT_LT(Driven().CurrentSpeedRaw(), 0.1f);
    EXPECT_LT(Race().laps.GetTotalRounds(), 0.2f);
}

TEST_F(DrivingTest, TopSpeedPaysOnTheCircuit) {
    auto lap = [](Trial::Stats car) {
        return Trial(Trial::RaceOn("sport0"), car).Drive(Habits::Skilled()).value();
    };
    EXPECT_LT(lap({60, 45, 23}), lap({56, 45, 27}) - 0.6f);
}

TEST_F(DrivingTest, LapsAreCountedAtTheLineInBothDirections) {
    using enum DizivUzerController::RoundsState;
    for (bool reversed : {false, true}) {
        Trial trial(Trial::RaceOn("city0", 3, reversed), Starter);
        std::vector<DizivUzerController::RoundsState> passes;
        Race().onPassRaceline.Add([&](auto state) {
            passes.push_back(state);
            EXPECT_EQ(Race().ss_lapOver->IsPlaying(), state != Last);
            Vec3 line = Road().At(Race().currentLevelObj->raceStartPercent).middle;
            EXPECT_LT(glm::distance(Driven().GetTransform().Position(), line), state == Last ? 8 : 22);
        });
        auto time = trial.Drive(Habits::Skilled(), 0.04);
        EXPECT_EQ(passes, (std::vector{Regular, SecondLast, Last}));
        EXPECT_NEAR(Race().laps.GetTotalRounds(), 3, 0.03f);
        Pass(4);
        EXPECT_EQ(Race().GetRaceTime(), time);
        EXPECT_GT(Race().GetRaceTimeUnstopped(), Race().GetRaceTime() + 3.9f);
        EXPECT_LT(Driven().CurrentSpeed(), 2) << "it stops behind the finish";
    }
}

TEST_F(DrivingTest, ACarThatMissesTheGoalsTriggerFinishesAllTheSame) {
    auto usual = Trial(Trial::RaceOn("city0"), Starter).Drive(Habits::Skilled());
    Trial trial(Trial::RaceOn("city0"), Starter);
    Object::FindAnywhere("GoalLine")->SetActive(false);
    EXPECT_NEAR(trial.Drive(Habits::Skilled()).value_or(0), usual.value(), 0.3f);
}

TEST_F(DrivingTest, ALiftedFingerLocksTheWheelsAtSpeedAndLetsASlowCarRoll) {
    Trial trial(Trial::RaceOn("onboard0"), Starter);
    bool isDown = true;
    Thumb thumb([&] { return isDown; });
    ASSERT_TRUE(DriveUntil(thumb, [] { return !Race().inCountDown; }));
    EXPECT_LT(glm::distance(Driven().GetTransform().Position(), Race().startPos), 0.1f);
    DriveFor(thumb, 3);
    EXPECT_NEAR(Driven().CurrentSpeedRaw() * 3.6f, 20 + 230 * Starter.topSpeed / 150, 1.5f);
    EXPECT_EQ(Driven().m_MaximumSteerAngle, 30);

    isDown = false;
    DriveFor(thumb, 0.4f);
    EXPECT_EQ(Driven().MaxRPM(), 0);
    EXPECT_NEAR(Driven().m_MaximumSteerAngle, 50, 1);
    DriveUntil(thumb, [] { return Driven().CurrentSpeed() < 40; });
    DriveFor(thumb, 0.4f);
    EXPECT_GT(Driven().MaxRPM(), 100);
    EXPECT_GT(Driven().CurrentSpeed(), 35);
}

TEST_F(DrivingTest, AJumpSlowsTimeAndNotTheSteps) {
    Trial trial(Trial::RaceOn("city0"), Starter);
    Thumb thumb(Habits::Skilled());
    const EffectVolume& look = *Object::FindAnywhere("Look")->Get<EffectVolume>();
    ASSERT_TRUE(DriveUntil(thumb, [] { return Clock::TimeScale() < 0.3f; }));
    EXPECT_FLOAT_EQ(Clock::StepLength(), Clock::TimeScale() / 50);
    EXPECT_TRUE(look.vignette.isOn && look.depthOfField.isOn);

    Race().OnShowToolbox(false);
    Frames(3);
    Race().SetPause(true); // as when the window loses the focus
    EXPECT_EQ(Clock::TimeScale(), 1);
    Race().SetPause(false);
    EXPECT_EQ(Clock::TimeScale(), 1);
    Race().OnShowToolbox(true);
    ASSERT_TRUE(DriveUntil(thumb, [&] { return !look.depthOfField.isOn; }));
    EXPECT_GT(Clock::TimeScale(), 1.3f);
    EXPECT_EQ(Driven().jumpTime, 0);

    Race().object->DestroyNow();
    EXPECT_EQ(Clock::TimeScale(), 1);
    EXPECT_EQ(Clock::StepLength(), 0.02f);
}

TEST_F(DrivingTest, TheCameraShowsTheCarAndTheRoadAheadOnAPhone) {
    Trial trial(Trial::RaceOn("onboard0"), Starter);
    const Camera& camera = *Race().dizivUzerCamera->Get<Camera>();
    auto isSeen = [&](const Vec3& point) {
        Vec3 seen = camera.GetTransform().PointToLocal(point);
        float halfHeight = seen.z * std::tan(camera.fieldOfView / 2 / Degrees);
        return std::abs(seen.y) < halfHeight && std::abs(seen.x) < halfHeight * 750 / 1334;
    };
    int blindFrames = 0;
    trial.Drive([&, habit = Habits::Skilled()] {
        Vec3 car = Driven().GetTransform().Position();
        double ahead = Road().Road().Project(car) + Driven().CurrentSpeedRaw() / Road().Road().Length();
        blindFrames += !isSeen(car) || !isSeen(Road().At(ahead).middle);
        return habit();
    });
    EXPECT_EQ(blindFrames, 0);
}

TEST_F(DrivingTest, AShakeReplacesTheOneBeforeAndEndsAtRest) {
    Trial trial(Trial::RaceOn("city0"), Starter);
    DizivUzerCamera& camera = *Race().dizivUzerCamera;
    Pass(15); // until it has leant all the way
    Vec3 rest = camera.GetTransform().Position();
    auto shaken = [&] { return glm::distance(camera.GetTransform().Position(), rest); };
    camera.StartShake(50, 100);
    Pass(0.2);
    EXPECT_GT(shaken(), 0.1f);
    camera.StartShake(50, 0);
    Pass(0.2);
    EXPECT_LT(shaken(), 0.1f);
}

TEST_F(DrivingTest, TheBackKeyStartsATestDriveAnew) {
    Trial trial(nullptr, Starter);
    EXPECT_FALSE(trial.Drive(Habits::Skilled(), Step, 5));
    Input::PressKey(Key::Escape);
    Input::ReleaseKey(Key::Escape);
    Pass(1);
    EXPECT_LT(glm::distance(Driven().GetTransform().Position(), Race().startPos), 0.1f);
    EXPECT_EQ(Race().laps.GetTotalRounds(), 0);
    EXPECT_NEAR(trial.Drive(Habits::Skilled()).value_or(0), 25.5f, 2);
}

TEST_F(DrivingTest, ATrackMakesDoWithWhatItHasForADirection) {
    auto place = [&](const std::string& fields) -> DizivUzerTrack& {
        return *Place("<template><object><DizivUzerTrack roadPath='Road' " + fields +
                      "/>"
                      "<object name='There'/><object name='Back'/><object name='Road'><Spline/></object>"
                      "<object name='Line'><Spline/></object></object></template>")
                    .Get<DizivUzerTrack>();
    };
    DizivUzerTrack& whole = place("colliders_forward='There' colliders_reversed='Back' reveresedPath='Line'");
    DizivUzerTrack& half = place("colliders_forward='There' forwardPath='Line'");
    for (DizivUzerTrack* track : {&whole, &half}) {
        track->SetPathDirection(true);
        track->SetLevelColliders(true);
        EXPECT_EQ(track->GetCurrentPath()->object->name, track == &whole ? "Line" : "Road");
        EXPECT_EQ(track->object->Child(0).IsActiveInScene(), track == &half);
        EXPECT_TRUE(track->object->Child(1).IsActiveInScene());
    }
}
