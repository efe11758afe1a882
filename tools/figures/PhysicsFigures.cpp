/*
 * Measures the physics apart from the rest of a frame: time per step, memory taken per step, what
 * moving props add, and a spline follower. The first three share Scene, which sets up road, boxes,
 * props and a car and lets them run for a while. Its Step calls the physics directly, without
 * Loop::Frame. ShortestOf gives milliseconds for many repetitions, which are then converted to
 * microseconds for one.
 */
#include "engine/core/time/Clock.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/wheels/WheelCollider.h"
#include "engine/scene/Loop.h"
#include "engine/scene/assets/Template.h"
#include "engine/scene/motion/StepBlend.h"
#include "engine/splines/SplineFollower.h"
#include "tests/engine/physics/RaceCar.h"
#include "tools/figures/Allocations.h"
#include "tools/figures/Figure.h"

namespace {

// A car at speed among props at rest and scenery, on race time.
class Scene {
public:
    Scene() {
        Clock::SetTimeScale(1.5f);
        Clock::SetStepLength(0.03f);
        Place(
            "<Spline id='way' points='0 0 -50 | 0 0 9000'/><SplineRoad spline='way' outline='-40 0 | 40 0'/>",
            {0, 0, 0});
        // Boxes stand alternately at x = -20 and x = 20, one every 20 units, and the props below
        // alternate at -10 and 10, which leaves the middle free for the car.
        for (int i = 0; i < 99; ++i) Place("<BoxCollider size='2 2 2'/>", {i % 2 ? 20 : -20, 1, i * 20});
        for (int i = 0; i < 40; ++i)
            props.push_back(&Place("<RigidBody mass='10'/><BoxCollider/>", {i % 2 ? 10 : -10, 0.5f, i * 50}));
        car = &Template::Parse(RaceCarTemplate)->Instantiate();
        // These 300 frames, five seconds of frame time, let the car and the props settle before
        // anything is measured.
        for (int i = 0; i < 300; ++i) Loop::Frame(1.0 / 60);
        wheels = car->GetAllInChildren<WheelCollider>();
    }

    // The speed is set anew before each step, so the car neither slows down nor speeds up over a
    // long measurement. Both scopes have to be open while the physics runs.
    void Step() {
        car->Get<RigidBody>()->SetVelocity({0, 0, 27});
        for (WheelCollider* wheel : wheels) wheel->SetMotorTorque(600);
        Clock::StepScope clock;
        StepBlend::Step blend;
        Physics::Step();
    }
    // Of one step, over a second; the props may hop and tumble all the while.
    double Microseconds(bool propsMove) {
        double second = ShortestOf(40, [&] {
            for (Object* prop : props)
                if (propsMove) prop->Get<RigidBody>()->SetVelocity({1, 6, 0});
            // Fifty steps of 0.03 are 1.5 on race time, which is one second at a time scale of
            // 1.5. If they take 20 ms, the result is 20 * 1000 / 50 = 400 µs per step.
            for (int i = 0; i < 50; ++i) Step();
        });
        return second * 1000 / 50;
    }
    size_t PropCount() const { return props.size(); }

private:
    Object& Place(const std::string& components, const Vec3& position) {
        Object& object =
            Template::Parse("<template><object>" + components + "</object></template>")->Instantiate();
        object.transform.SetPosition(position);
        return object;
    }

    std::vector<Object*> props;
    Object* car;
    std::vector<WheelCollider*> wheels;
};

}

static const Figure step("a physics step: a car, 40 props at rest, 100 colliders", "µs",
                         [] { return Scene().Microseconds(false); });

static const Figure allocations("a physics step: memory taken", "allocations", [] {
    Scene scene;
    // One step goes ahead uncounted, so that memory taken only in the first step does not enter
    // the mean of the next hundred.
    scene.Step();
    return double(AllocationsOf([&] {
               for (int i = 0; i < 100; ++i) scene.Step();
           })) /
           100;
});

static const Figure motion("a physics step: each prop in motion adds", "µs", [] {
    Scene scene;
    // Rest is measured first, because the pushes of the second measurement shift the props. With
    // 400 µs at rest and 480 µs in motion, each of the 40 props adds 2 µs.
    double atRest = scene.Microseconds(false);
    return (scene.Microseconds(true) - atRest) / double(scene.PropCount());
});

static const Figure follower("a follower moves and is projected onto a racing line", "µs", [] {
    auto track =
        Template::Parse("<template><object>"
                        "<Spline isClosed='true' points='0 0 160 | 160 0 0 | 0 0 -160 | -160 0 0'/>"
                        "<object><Spline isClosed='true' points='0 0 158 | 112 0 112 | 158 0 0 | 112 0 -112 |"
                        "0 0 -158 | -112 0 -112 | -158 0 0 | -112 0 112'/></object></object></template>");
    Object& object = track->Instantiate();
    auto& moving = Object::Create("Follower").Add<SplineFollower>();
    moving.SetSpline(object.Get<Spline>());
    const Spline& line = *object.Child(0).Get<Spline>();
    return ShortestOf(100,
                      [&] {
                          for (int i = 0; i < 101; ++i) {
                              moving.Move(5);
                              double percent = moving.Percent();
                              // The follower's place on its own spline serves as the guess for the
                              // other line, and only a stretch of 0.1 to either side is searched.
                              // Near the start or the end, that range reaches below 0 or above 1.
                              line.Project(moving.Result().position, percent - 0.1, percent + 0.1);
                          }
                      }) *
           1000 / 101;
});
