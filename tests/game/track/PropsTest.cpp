#include "engine/render/effects/Particles.h"
#include "game/core/sound/SoundSource.h"
#include "game/track/props/loose/DizivUzerPhysicProp.h"
#include "game/track/props/reacting/DizivuzerTrackParticles.h"
#include "game/track/props/traffic/CarInstanceMover.h"
#include "game/track/props/traffic/CarMover.h"
#include "game/track/props/traffic/CarMoverResetter.h"
#include "tests/game/track/OnTrackTest.h"
#include <algorithm>
#include <glm/geometric.hpp>

using LoosePropsTest = OnTrackTest;

TEST_F(LoosePropsTest, APropInTheWayWakesFliesCountsOnceAndComesToRestAgain) {
    Open("city0");
    Object& props = Place(R"(<template><object name="props"><RestingProps/>
        <instance template="tracks/props/loose/hydrant"/></object></template>)");
    props.transform.SetPosition(Race().startPos * Vec3(1, 0, 1) + Race().startForward * 14.0f);
    auto& hydrant = *props.GetInChildren<DizivUzerPhysicProp>();
    auto& body = *hydrant.Get<RigidBody>();
    auto& clang = *Object::FindAnywhere("ImpactMetal")->Get<SoundSource>();
    Frames(2);
    EXPECT_FALSE(body.IsEnabled());
    EXPECT_EQ(hydrant.object->layer, 14);
    EXPECT_FALSE(props.GetInChildren<Particles>());

    Press();
    for (int i = 0; i < 150 && !hydrant.HaveBeenHit(); ++i) Steps(1);
    ASSERT_TRUE(hydrant.HaveBeenHit());
    EXPECT_TRUE(clang.IsPlaying());
    EXPECT_GT(body.Velocity().y, 12);
    hydrant.Touch();
    EXPECT_LT(body.Velocity().y, 30);
    EXPECT_EQ(Race().obstacleHits[ObstacleType::FireHydrant], 1);
    EXPECT_TRUE(props.GetInChildren<Particles>()) << "water comes, and a second touch does not stop it";

    float speed = Car().CurrentSpeedRaw();
    Steps(10);
    EXPECT_GT(Car().CurrentSpeedRaw(), speed);
    Pass(12);
    EXPECT_FALSE(body.IsEnabled());
    EXPECT_NEAR(hydrant.GetTransform().Position().y, 0, 3);
}

TEST_F(LoosePropsTest, StartLightsFollowTheCountdown) {
    Open("city0");
    auto lit = [&] {
        std::string lamps;
        for (Object* lamp : Object::FindAnywhere("Gate")->Find("Lamps")->Children())
            lamps += lamp->Get<Renderer>()->SharedMaterials().at(0)->name[0];
        return lamps + " ";
    };
    std::string shown = lit();
    for (int count : {3, 2, 1, 0}) {
        Race().onCountDown.Raise(count);
        shown += lit();
    }
    EXPECT_EQ(shown, "ooo ooo rrr yyy ggg ");

    Race().onPassRaceline.Raise(DizivUzerController::RoundsState::Regular);
    shown = lit();
    for (int frame = 0; frame < 120; ++frame, Frames(1))
        if (!shown.ends_with(lit())) shown += lit();
    EXPECT_EQ(shown, "ggg yyy ooo yyy ooo yyy ooo ");
}

TEST_F(LoosePropsTest, ABeltThrowsItsBagsOverTheWallAndTakesThemBack) {
    Open("city0");
    Object& belt = *Object::FindAnywhere("Belt");
    auto bags = belt.GetAllInChildren<RigidBody>();
    auto carried = [&] { return std::ranges::count_if(bags, &RigidBody::IsKinematic); };
    belt.Operate("StartConveyorBelt");
    Pass(1);
    EXPECT_LT(carried(), 3);
    belt.Operate("ResetConveyorBelt");
    EXPECT_EQ(carried(), 3);
    Pass(7);
    EXPECT_EQ(carried(), 0);
    for (RigidBody* bag : bags) {
        Vec3 place = belt.transform.PointToLocal(bag->GetTransform().Position());
        EXPECT_NEAR(place.y, 1, 2) << "on the ground, or on each other";
        EXPECT_NEAR(place.z, 10, 5);
    }
}

using PropsTest = EngineTest;

TEST_F(PropsTest, TrackParticlesWantSpeedAndTheRightPlace) {
    Object& spot = Place(R"(<template><object name="spot">
        <DizivuzerTrackParticles _particleSystems="." _trackPercent="0.5"/>
        <Particles startsItself="false" rate="0" burst="5"/></object></template>)");
    Transform& car = Object::Create("car").transform;
    car.SetEuler({0, 90, 0});
    auto& trigger = *spot.Get<DizivuzerTrackParticles>();
    trigger.PlayParticles(9.9f, car, 0.5);
    trigger.PlayParticles(20, car, 0.54);
    trigger.PlayParticles(20, car, 0.46);
    EXPECT_EQ(spot.Get<Particles>()->Count(), 0);
    trigger.PlayParticles(10, car, 0.52);
    EXPECT_EQ(spot.Get<Particles>()->Count(), 5);
    EXPECT_NEAR(spot.transform.Forward().x, 1, 1e-4f);
}

class WaypointTest : public EngineTest {
protected:
    // The waypoints that it comes near, in their order.
    std::string Visits(const std::string& fields, double seconds, const std::string& events = "") {
        Object& all = Place(R"(<template><object name="all"><object name="car">
            <CarInstanceMover _wayPoints="A B C" _moveSpeed="4" _rotationSpeed="6" )" +
                            fields + ">" + events + R"(</CarInstanceMover></object>
            <object name="A" pos="0 0 10"/><object name="B" pos="10 0 10"/><object name="C" pos="20 0 0"/>
            </object></template>)");
        mover = all.GetInChildren<CarInstanceMover>();
        std::string visits;
        for (int frame = 0; frame < seconds * 60; ++frame) {
            Frames(1);
            for (const char* name : {"A", "B", "C"})
                if (glm::distance(all.Find(name)->transform.Position(), mover->GetTransform().Position()) <
                        1.2f &&
                    !visits.ends_with(name))
                    visits += name;
        }
        return visits;
    }

    CarInstanceMover* mover = nullptr;
};

TEST_F(WaypointTest, EachKindOfLoopHasItsOrder) {
    EXPECT_EQ(Visits("", 19), "ABCAB");
    EXPECT_EQ(Visits(R"(_loopType="PingPong")", 21), "ABCBAB");
    EXPECT_EQ(Visits(R"(_teleportOnLoop="true")", 14), "ABCAB");
    EXPECT_TRUE(IsFinite(mover->GetTransform().Rotation())) << "it stood right on a waypoint";
    EXPECT_EQ(Visits(R"(_autoStart="false")", 5), "");
    EXPECT_EQ(Visits(R"(_loopType="Once")", 10), "A");
    EXPECT_FALSE(mover->IsMoving());
}

TEST_F(WaypointTest, ATriggerIsRaisedAsItSetsOffForItsWaypoint) {
    std::string stopBeforeC = R"(<_wayPointTriggers/><_wayPointTriggers/>
        <_wayPointTriggers><onCar call="car.StopMover"/></_wayPointTriggers>)";
    EXPECT_EQ(Visits("", 15, stopBeforeC), "AB");
}

TEST_F(PropsTest, CarsFollowTheirPathOneBehindTheOtherWhileTheyMay) {
    Object& all = Place(R"(<template><object name="all"><Spline points="0 0 0 | 0 0 100"/>
        <CarFollowPath pathToFollow="." cars="a b" offset="0.25" commonSpeed="10"/>
        <object name="a"/><object name="b"/></object></template>)");
    Pass(1);
    all.Operate("StartPathFollowing");
    Pass(2);
    all.Operate("PausePathFollowing");
    Pass(1);
    EXPECT_NEAR(all.Find("a")->transform.Position().z, 20, 0.3f);
    EXPECT_NEAR(all.Find("b")->transform.Position().z, 45, 0.3f);
}

TEST_F(PropsTest, ACarPullsOutUntilThePlayerTurnsAwayAndAgainAfterAReset) {
    Object& all = Place(R"(<template><object name="all">
        <CarMover carToMove="car" moveFrom="." moveTo="to" carTurningPoint="." rate="0 0 1 1, 1 1 1 1" endReachedPercentage="0.9"/>
        <CarMoverResetter carmovers="."/>
        <object name="car"/><object name="to" pos="10 0 0"/><object name="player" tag="Player"/></object></template>)");
    Frames(1);
    Object& player = *all.Find("player");
    auto pulledOut = [&](float distance) {
        player.transform.SetPosition({0, 0, distance});
        all.Get<CarMover>()->OnTriggerStay(player);
        return std::round(all.Find("car")->transform.Position().x * 10) / 10;
    };
    EXPECT_EQ((std::vector{pulledOut(100), pulledOut(50), pulledOut(52), pulledOut(60), pulledOut(20)}),
              (std::vector{0.0f, 5.0f, 4.8f, 4.8f, 4.8f}));
    all.Get<CarMoverResetter>()->OnTriggerEnter(player);
    EXPECT_EQ((std::vector{pulledOut(100), pulledOut(5), pulledOut(0)}), (std::vector{0.0f, 9.5f, 9.5f}));
}
