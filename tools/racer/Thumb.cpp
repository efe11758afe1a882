#include "tools/racer/Thumb.h"
#include "engine/core/Clock.h"
#include "engine/render/Screen.h"
#include "engine/splines/Spline.h"
#include "engine/ui/input/Input.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"
#include "game/race/track/Course.h"
#include "game/race/track/DizivUzerTrack.h"

static constexpr int Finger = 2;
static constexpr double ShortestTouch = 0.3; // seconds: fingers are not faster
static constexpr float Slowing = 14;         // units a second, in each second without a touch

void Thumb::Move() {
    const DizivUzerController& race = *DizivUzerController::instance;
    if (race.inCountDown) return Touch(true);
    if (Clock::RealSeconds() > lastChange + ShortestTouch) Touch(!MustLift());
}

void Thumb::Touch(bool set) {
    if (std::exchange(isTouching, set) == set) return;
    lastChange = Clock::RealSeconds();
    if (set)
        Input::Press(Finger, Vec2(Screen::Size()) / 2.0f);
    else
        Input::Release(Finger);
}

bool Thumb::MustLift() const {
    const DizivUzerController& race = *DizivUzerController::instance;
    const CarController& car = *race.carController;
    const Course& course = *race.currentLevelObj->object->GetInChildren<Course>();
    double here = course.Road().Project(car.GetTransform().Position());
    double direction = race.reverseRun ? -1 : 1;
    float speed = car.CurrentSpeedRaw();
    for (float ahead = 0; ahead < speed / 2; ahead += 2) {
        float bend = std::abs(course.CurvatureAt(here + direction * double(ahead) / course.Road().Length()));
        if (speed * speed - 2 * Slowing * ahead > trust / std::max(bend, 0.001f)) return true;
    }
    return false;
}
