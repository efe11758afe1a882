#include "engine/physics/colliders/MeshCollider.h"
#include "engine/physics/joints/HingeJoint.h"
#include "engine/physics/joints/SixAxisJoint.h"
#include "tests/engine/physics/RaceTest.h"
#include <algorithm>
#include <glm/geometric.hpp>
#include <limits>

class RaceCarTest : public RaceTest {};

static constexpr float Locked = std::numeric_limits<float>::max();

TEST_F(RaceCarTest, StandsAtItsTargetPositionAtAnyTimeScale) {
    PutGround();
    TestDriver& driver = PutCar();
    Pass(1);
    EXPECT_NEAR(driver.wheels[0]->SprungMass() + driver.wheels[3]->SprungMass(), 600, 1);
    for (float scale : {1.5f, 0.25f, 1.0f}) {
        SetScale(scale);
        size_t steps = driver.path.size();
        Vec3 before = driver.GetTransform().Position();
        for (int i = 0; i < 5; ++i) {
            Pass(1);
            if (scale == 1) SetScale(0.3f + 0.3f * float(i)); // on the way, too
        }
        EXPECT_NEAR(double(driver.path.size() - steps), 250, 1);
        EXPECT_LT(glm::distance(driver.GetTransform().Position(), before), 1e-4f);
        EXPECT_NEAR(driver.GetTransform().Position().y, 0.2f, 1e-3f);
        EXPECT_NEAR(driver.wheels[0]->WorldPose().position.y, 0.3f, 1e-3f);
    }
    Clock::SetTimeScale(0);
    size_t steps = driver.path.size();
    Pass(2);
    EXPECT_EQ(driver.path.size(), steps);
}

TEST_F(RaceCarTest, LockedWheelsStopAtFullSpeedAndLock) {
    PutGround();
    TestDriver& driver = PutCar();
    driver.SetEnabled(false);
    driver.Get<RigidBody>()->SetVelocity({0, 0, 60});
    Pass(0.2);
    EXPECT_GT(driver.wheels[0]->Rpm(), 1000);
    for (WheelCollider* wheel : driver.wheels) {
        wheel->SetBrakeTorque(Locked);
        wheel->SetSteerAngle(50);
    }
    Pass(0.1);
    for (WheelCollider* wheel : driver.wheels) {
        EXPECT_EQ(wheel->Rpm(), 0);
        ASSERT_TRUE(wheel->GroundContact());
        EXPECT_NEAR(wheel->GroundContact()->forwardSlip, -1, 1e-3f);
        EXPECT_TRUE(std::isfinite(wheel->GroundContact()->force + wheel->GroundContact()->sidewaysSlip));
    }
    Pass(10);
    EXPECT_LT(driver.Speed(), 1e-3f);
    EXPECT_GT(driver.GetTransform().Up().y, 0.999f);
}

TEST_F(RaceCarTest, HoldsOnSlopesAndClimbsThem) {
    for (float steepness : {0.0f, 10.0f, 20.0f})
        for (float heading : {0.0f, 45.0f, 90.0f}) {
            Object& slope = PutGround();
            slope.transform.SetEuler({-steepness, 0, 0});
            TestDriver& driver = PutCar(slope.transform.PointToWorld({0, 0.2f, 0}));
            driver.GetTransform().SetRotation(slope.transform.Rotation() * Euler({0, heading, 0}));
            driver.SetStats(0, 0, 0);
            driver.isHeld = true;
            Pass(1);
            Vec3 place = driver.GetTransform().Position();
            Pass(5);
            EXPECT_LT(glm::distance(driver.GetTransform().Position(), place), 2e-3f)
                << steepness << " " << heading;
            driver.isHeld = false;
            driver.isPressed = true;
            Pass(1);
            EXPECT_GT(driver.Speed(), 0.75f) << steepness << " " << heading;
            driver.object->DestroyNow();
            slope.DestroyNow();
        }
}

TEST_F(RaceCarTest, FliesOffARampAndLandsOnItsWheels) {
    for (float scale : {1.5f, 0.25f})
        for (float speed : {20.0f, 27.0f, 60.0f}) {
            SetScale(scale);
            Object& ground = PutGround();
            Object& ramp = Put(
                R"(<object pos="0 0 20" rot="-15 0 0"><BoxCollider center="0 -2 6" size="10 4 12"/></object>)");
            TestDriver& driver = PutCar();
            driver.isPressed = true;
            driver.SetStats(150, 50, 50);
            driver.Get<RigidBody>()->SetVelocity({0, 0, speed});
            float upright = 1, highest = 0;
            for (int i = 0; i < 360 * 1.5f / scale; ++i) {
                Frames(1);
                upright = std::min(upright, driver.GetTransform().Up().y);
                highest = std::max(highest, driver.GetTransform().Position().y);
            }
            EXPECT_GT(driver.longestAirTime, 0.8f);
            EXPECT_GT(highest, 4);
            EXPECT_GT(upright, 0.85f) << scale << " " << speed;
            EXPECT_NEAR(driver.GetTransform().Position().y, 0.17f, 0.05f);
            EXPECT_GT(driver.Speed(), speed);
            driver.object->DestroyNow();
            ground.DestroyNow();
            ramp.DestroyNow();
        }
}

TEST_F(RaceCarTest, StopsAtWallsThatItReachesWithinOneStep) {
    for (float speed : {15.0f, 27.0f, 66.0f}) {
        Object& ground = PutGround();
        Object& barrier =
            Put(R"(<object name="Barrier" pos="0 0.5 40"><BoxCollider size="40 1 1"/></object>)");
        TestDriver& driver = PutCar();
        auto& toucher = driver.object->Add<Toucher>();
        driver.isPressed = true;
        driver.SetStats(150, 50, 50);
        driver.Get<RigidBody>()->SetVelocity({0, 0, speed});
        Pass(3);
        EXPECT_LT(driver.GetTransform().Position().z, 37.5f) << speed;
        EXPECT_GT(driver.GetTransform().Up().y, 0.99f);
        EXPECT_EQ(toucher.notes.at(0), "hit Barrier");
        EXPECT_GT(toucher.hardest, speed);
        driver.object->DestroyNow();
        ground.DestroyNow();
        barrier.DestroyNow();
    }
}

TEST_F(RaceCarTest, SlidesAlongWallsWithoutCatchingOnTheirSeams) {
    std::vector<Vec3> points;
    std::vector<uint32_t> corners;
    for (uint32_t i = 0; i < 150; ++i) {
        points.push_back({float(i) * 4 - 50, 0, 0});
        points.push_back({float(i) * 4 - 50, 1.5f, 0});
        if (i == 0) continue;
        for (uint32_t corner : {-2, -1, 1, -2, 1, 0}) corners.push_back(2 * i + corner);
    }
    for (float heading : {60.0f, 75.0f, 85.0f})
        for (float speed : {10.0f, 27.0f}) {
            Object& ground = PutGround();
            Object& wall = Put(R"(<object pos="0 0 10"><MeshCollider/></object>)");
            wall.Get<MeshCollider>()->SetMesh(MakeMesh(points, corners));
            TestDriver& driver = PutCar({0, 0.2f, 3}, {0, heading, 0});
            driver.isPressed = true;
            driver.Get<RigidBody>()->SetVelocity(driver.GetTransform().Forward() * speed);
            for (int i = 0; i < 300; ++i) {
                driver.Get<RigidBody>()->AddForce({0, 0, 3000}); // leans on the wall
                Frames(1);
                ASSERT_GT(driver.GetTransform().Up().y, 0.95f) << heading << " " << speed;
            }
            EXPECT_GT(driver.Speed(), 25);
            EXPECT_LT(driver.GetTransform().Position().z, 9);
            driver.object->DestroyNow();
            ground.DestroyNow();
            wall.DestroyNow();
        }
}

TEST_F(RaceCarTest, ANarrowBendThrowsItOutUnlessTheFingerIsLifted) {
    PutGround();
    // Straight on for 300 units, then back through half a circle.
    constexpr float Radius = 13;
    std::vector<Vec3> points;
    for (int i = -1; i <= 6; ++i) points.push_back({0, 0, float(i) * 50});
    for (int i = 1; i <= 8; ++i)
        points.push_back(Vec3(Radius, 0, 300) + AngleAxis(22.5f * float(i), Up) * Vec3(-Radius, 0, 0));
    for (int i = 1; i <= 6; ++i) points.push_back({2 * Radius, 0, 300 - float(i) * 50});
    Spline& road = Object::Create("road").Add<Spline>();
    road.SetPoints(points, false);
    for (bool lifts : {false, true}) {
        TestDriver& driver = PutCar();
        LetFollow(driver, road);
        driver.follower->SetPercent(road.Project({0, 0, 5}));
        driver.isPressed = true;
        float widest = 0;
        while (driver.GetTransform().Position().x < Radius || driver.GetTransform().Position().z > 200) {
            Frames(1);
            Vec3 place = driver.GetTransform().Position();
            if (lifts) driver.isPressed = place.z < 295 || place.x > Radius;
            place.y = 0;
            widest = std::max(widest, glm::distance(place, road.PositionAt(road.Project(place))));
            ASSERT_LT(driver.path.size(), 3000u) << "it never came round";
        }
        if (lifts)
            EXPECT_LT(widest, 5);
        else
            EXPECT_GT(widest, 6);
        EXPECT_GT(driver.Speed(), 10) << "it has caught itself";
        driver.object->DestroyNow();
    }
}

TEST_F(RaceCarTest, TheSameTouchesGiveTheSameLap) {
    std::vector<Vec3> path;
    for (int run = 0; run < 2; ++run) {
        Spline& road = PutTrack();
        TestDriver& driver = PutCar();
        LetFollow(driver, road);
        driver.touches = {0,     5,     5.5f,  6.5f, 7,  7.5f, 8,     9.5f, 10.5f,
                          11.5f, 12.5f, 13.5f, 14,   15, 16,   16.5f, 17};
        float widest = 0;
        while (driver.laps == 0 || road.Project(driver.GetTransform().Position()) > 0.5) {
            Loop::Frame((run + 1) / 60.0); // the frames may fall as they like
            Vec3 place = driver.GetTransform().Position();
            place.y = 0;
            widest = std::max(widest, glm::distance(place, road.PositionAt(road.Project(place))));
            ASSERT_LT(driver.path.size(), 50u * 40);
        }
        float seconds = float(driver.path.size()) / 50;
        EXPECT_GT(seconds, 25);
        EXPECT_LT(seconds, 31);
        EXPECT_LT(widest, 5) << "it left the road";
        if (run == 0) path = driver.path;
        path.resize(std::min(path.size(), driver.path.size()));
        driver.path.resize(path.size());
        EXPECT_TRUE(driver.path == path);
        Loop::Quit();
        SetScale(1.5f);
    }
}

TEST_F(RaceCarTest, TowsACaravanAndATrailer) {
    for (bool isCaravan : {true, false}) {
        Spline& road = PutTrack();
        TestDriver& driver = PutCar();
        LetFollow(driver, road);
        Transform& car = driver.GetTransform();
        Object& towed = Put(R"(<object pos="0 0.1 -4.5"><RigidBody centerOfMass="0 0.3 0"/>
            <BoxCollider center="0 1.2 0" size="2 2 3.5"/><object pos="-1 0.2 0"><WheelCollider/></object>
            <object pos="1 0.2 0"><WheelCollider/></object></object>)");
        towed.Get<RigidBody>()->SetMass(isCaravan ? 600 : 100);
        const Vec3 anchor{0, 0.5f, -3};
        if (isCaravan) {
            auto& bar = driver.object->Add<SixAxisJoint>();
            bar.turning = {40, 1};
            bar.rolling = {30, 1};
            bar.connectedMassScale = 6;
        } else {
            towed.transform.SetEuler({0, 180, 0});
            auto& hinge = driver.object->Add<HingeJoint>();
            hinge.axis = {0, -1, 0};
            hinge.limits = HingeLimits{-45, 45, 1, 1};
        }
        driver.Get<Joint>()->anchor = anchor;
        driver.Get<Joint>()->Connect(*towed.Get<RigidBody>());
        Vec3 hitch = towed.transform.PointToLocal(car.PointToWorld(anchor));
        driver.isPressed = true;
        float widestGap = 0, upright = 1;
        for (int i = 0; i < 60 * 20; ++i) {
            // Once the car is turned and lifted on the way, as when it was stuck.
            if (i >= 600 && i < 630) car.TurnInWorld(Up, 1);
            if (i == 640) car.SetPosition(car.Position() + Vec3(0, 1, 0));
            Frames(1);
            float gap = glm::distance(car.PointToWorld(anchor), towed.transform.PointToWorld(hitch));
            widestGap = std::max(widestGap, gap);
            upright = std::min({upright, car.Up().y, towed.transform.Up().y});
        }
        EXPECT_LT(widestGap, 0.15f);
        EXPECT_GT(upright, 0.9f);
        EXPECT_GT(driver.Speed(), 20);
        EXPECT_GT(driver.follower->Percent(), 0.6);
        Loop::Quit();
        SetScale(1.5f);
    }
}

TEST_F(RaceCarTest, SoftMonsterWheelsRockWithoutGainingHeight) {
    PutGround();
    TestDriver& driver = PutCar({0, 1.5f, 0});
    driver.Get<RigidBody>()->SetCenterOfMass({0, 0, 0.75f});
    for (WheelCollider* wheel : driver.wheels) {
        Vec3 place = wheel->GetTransform().LocalPosition();
        wheel->GetTransform().SetLocalPosition({std::copysign(1.5f, place.x), place.y, place.z});
        wheel->SetRadius(0.8f);
        wheel->SetSuspensionDistance(0.8f);
        wheel->SetSuspensionSpring({10000, 15, 0.5f});
    }
    float highest[3] = {};
    for (float& high : highest)
        for (int i = 0; i < 600; ++i) {
            Frames(1);
            high = std::max(high, driver.GetTransform().Position().y);
        }
    EXPECT_LE(highest[1], highest[0]);
    EXPECT_LE(highest[2], highest[1] + 1e-3f);
    EXPECT_NEAR(driver.GetTransform().Position().y, 1, 0.4f);
}
