#pragma once
#include "engine/splines/SplineFollower.h"
#include "tests/engine/physics/PhysicsTest.h"
#include "tests/engine/physics/RaceCar.h"
#include "tests/engine/physics/TestDriver.h"

// A race car on race time.
class RaceTest : public PhysicsTest {
protected:
    RaceTest() { SetScale(1.5f); }

    void SetScale(float scale) {
        Clock::SetTimeScale(scale);
        Clock::SetStepLength(scale / 50);
    }

    TestDriver& PutCar(const Vec3& position = {0, 0.2f, 0}, const Vec3& euler = {0, 0, 0}) {
        Object& car = Place(RaceCarTemplate);
        car.Add<TestDriver>();
        car.transform.SetPosition(position);
        car.transform.SetEuler(euler);
        Frames(1);
        return *car.Get<TestDriver>();
    }

    // A closed road of about 950 units, with straights, wide and narrow bends; it starts at the origin.
    Spline& PutTrack() {
        Object& track = Put(R"(<object name="Track"><Spline id="way" isClosed="true" points="
            0 0 0 | 0 0 67 | 0 0 134 | 34 0 185 | 95 0 185 | 134 0 146 | 179 0 106 | 241 0 112 | 280 0 73 |
            263 0 11 | 207 0 -11 | 168 0 -56 | 123 0 -95 | 56 0 -101 | 11 0 -67"/>
            <object name="Road" tag="RaceRoad"><SplineRoad spline="way" outline="-6 0 | 6 0"/></object>
            <object name="Ground" tag="RaceGround"><BoxCollider center="0 -5.05 0" size="2000 10 2000"/></object>
        </object>)");
        return *track.Get<Spline>();
    }
    void LetFollow(TestDriver& driver, Spline& road) {
        auto& follower = Object::Create("Follower").Add<SplineFollower>();
        follower.SetSpline(&road);
        driver.follower = &follower;
    }
};
