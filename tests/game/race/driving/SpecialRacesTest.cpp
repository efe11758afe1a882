#include "engine/physics/wheels/WheelCollider.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/race/SpecialRaceBase.h"
#include "game/race/ghost/DizivUzerReplay.h"
#include "game/race/special/Cargo.h"
#include "game/track/props/loose/DestructibleObject.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/wheels/ModularWheel.h"
#include "tests/game/race/driving/TrialTest.h"
#include <glm/geometric.hpp>

class SpecialRacesTest : public TrialTest {
protected:
    // The shortest and weakest, the longest, the strongest.
    const Trial::Stats cars[3] = {
        {52, 38, 14, "sprocket"}, {56, 45, 23, "longhaul"}, {90, 105, 90, "zenithra"}};

    static Ptr<MVRace> RaceOf(const std::string& special) {
        return Trial::RaceOn(special == "trailer" ? "city0" : "offroad2", 1, false, special);
    }
    static SpecialRaceBase& Special() { return *Race().currentLevelObj->currentExtraRace; }
    static size_t Losses() { return DizivUzerReplay::PlayerRecording()->specialEventTime.size(); }
    static void ExpectHugeTyresOnTheGround(const Car3DModel& model) {
        const Object* suspension = model.object->Find("suspensionParent");
        ASSERT_TRUE(suspension);
        EXPECT_EQ(suspension->ChildCount(), 6);
        for (auto& wheel : model.carWheels) {
            float radius = ModularWheel::RadiusIn(*wheel) * 0.02f;
            EXPECT_GT(radius, 1.1f);
            EXPECT_NEAR(wheel->transform.Position().y, radius, 0.1f);
        }
    }
};

TEST_F(SpecialRacesTest, EveryRunEndsAndOnlyWildDrivingLosesTheLoad) {
    for (std::string special : {"monster", "trailer", "caravan"})
        for (const Trial::Stats& car : cars) {
            SCOPED_TRACE(special + " " + car.model);
            EXPECT_LT(Trial(RaceOf(special), car).Drive(Habits::Skilled(), 0.04, 60).value_or(99), 32);
            EXPECT_EQ(Losses(), 0u);
            EXPECT_TRUE(Trial(RaceOf(special), car).Drive(Habits::Stubborn(), 0.04, 60));
            EXPECT_EQ(Losses() > 3, special != "monster") << Losses();
            EXPECT_TRUE(Trial(RaceOf(special), car).Drive(Habits::Erratic(3, 1.5f), 0.04, 80));
        }
}

TEST_F(SpecialRacesTest, AMonsterTruckKeepsItsWeightAndStandsOnItsTyres) {
    Trial trial(RaceOf("monster"), cars[1]);
    Thumb thumb(Habits::Stubborn());
    ASSERT_TRUE(DriveFor(thumb, 0.5f));
    EXPECT_EQ(Body().CenterOfMass(), Vec3(0, 0, 0.75f));
    EXPECT_EQ(Driven().m_WheelColliders[2]->GetTransform().LocalPosition(), Vec3(-1.5f, 0.2f, -2));
    EXPECT_NEAR(Driven().monsterColliders->transform.LocalPosition().y, 0.3f, 1e-5f);
    ExpectHugeTyresOnTheGround(*Driven().carModel);
}

TEST_F(SpecialRacesTest, AMonsterTrucksGhostIsOneToo) {
    Trial(RaceOf("monster"), Starter).Drive(Habits::Skilled(), Step, 8);
    Ptr<Replay> run = DizivUzerReplay::PlayerRecording();
    Trial trial(RaceOf("monster"), Starter);
    Thumb thumb([] { return false; });
    ASSERT_TRUE(DriveUntil(thumb, [] { return !Race().inCountDown; }));
    Race().raceReplay->PlayReplay(Race().CarHandler().Get3DModelRefrence("pebble"), run);
    DriveFor(thumb, 1.5f);
    ExpectHugeTyresOnTheGround(*Race().raceReplay->GetCar3DModel());
}

TEST_F(SpecialRacesTest, ALiftTakesTheTrailerAndItsLoadAlong) {
    Trial trial(RaceOf("trailer"), Starter);
    Thumb thumb(Habits::Stubborn());
    ASSERT_TRUE(DriveFor(thumb, 0.2f));
    Special().OnCarLifted(0.2f);
    Transform& car = Driven().GetTransform();
    car.SetPosition(car.Position() + car.Right() * 4.0f);
    car.TurnInWorld(Up, -70);
    DriveFor(thumb, 0.8f);
    EXPECT_EQ(Losses(), 0u);
    EXPECT_NEAR(glm::distance(Special().GetSpecialPosition().V3(), car.Position()), 4.5f, 0.3f);
}

TEST_F(SpecialRacesTest, AGhostLosesAsManyPiecesAsItsRunDid) {
    for (std::string special : {"trailer", "caravan"}) {
        SCOPED_TRACE(special);
        Trial(RaceOf(special), Starter).Drive(Habits::Stubborn(), Step, 14);
        Ptr<Replay> run = DizivUzerReplay::PlayerRecording();
        size_t lost = Losses();
        ASSERT_GT(lost, 0u);

        Trial trial(RaceOf(special), Starter);
        Thumb thumb([] { return false; });
        ASSERT_TRUE(DriveUntil(thumb, [] { return !Race().inCountDown; }));
        Race().raceReplay->PlayReplay(Race().CarHandler().Get3DModelRefrence("pebble"), run);
        auto aboard = [&] {
            const Object& pulled = *Special().GetSpecialTransform();
            auto* caravan = pulled.Get<DestructibleObject>();
            return caravan ? caravan->seperateParts.size() : pulled.GetAllInChildren<Cargo>(true).size();
        };
        size_t whole = aboard();
        DriveFor(thumb, run->specialEventTime.front() - 0.2f);
        EXPECT_EQ(aboard(), whole);
        DriveFor(thumb, run->specialEventTime.back() - run->specialEventTime.front() + 0.6f);
        EXPECT_EQ(aboard(), whole - lost);
        EXPECT_TRUE(Special().GetSpecialTransform()->IsActiveInScene());
    }
}
