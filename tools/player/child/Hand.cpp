#include "tools/player/child/Hand.h"
#include "engine/core/time/Clock.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Object.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/input/Pointer.h"
#include "game/race/DizivUzerController.h"
#include "game/ui/loading/MVSceneloader.h"
#include "tools/player/Controls.h"
#include "tools/racer/Habits.h"
#include <numeric>

static constexpr int FirstFinger = 0, SecondFinger = 1;

void Hand::Pass(double seconds) {
    double frameTime = dice.Of({1.0 / 60, 1.0 / 30, 0.1, 0.1, 0.15, 0.15});
    do Loop::Frame(frameTime);
    while ((seconds -= frameTime) > 0);
}

void Hand::Note(const std::string& deed) {
    constexpr size_t MostKept = 40;
    deeds.push_back(std::to_string(Clock::RealSeconds()) + " " + Scenes::Current() + ": " + deed);
    if (deeds.size() > MostKept) deeds.pop_front();
}

std::string Hand::LastDeeds() const {
    std::string lines;
    for (const std::string& deed : deeds) lines += "  " + deed + "\n";
    return lines;
}

static std::string ShortPath(const Object& object) {
    return (object.Parent() ? object.Parent()->name : "") + "/" + object.name;
}

Vec2 Hand::ChooseControl() {
    std::vector<Controls::Control> controls = Controls().Reacting();
    std::vector<float> weights;
    for (auto& control : controls) weights.push_back(1 / (1.0f + touches[ShortPath(*control.object)]));
    while (!controls.empty()) {
        float lot = dice.Share() * std::reduce(weights.begin(), weights.end());
        size_t index = 0;
        while (index + 1 < weights.size() && (lot -= weights[index]) > 0) ++index;
        Object& object = *controls[index].object;
        Vec2 place = dice.PlaceIn(controls[index].area);
        if (Object* hit = Pointer::Find(place); hit && hit->IsInside(object)) {
            ++touches[ShortPath(object)];
            for (const std::string& operation : Controls::OperationsOf(object)) ++operations[operation];
            Note("at " + ShortPath(object));
            return place;
        }
        controls.erase(controls.begin() + long(index)); // covered
        weights.erase(weights.begin() + long(index));
    }
    return ChooseAnywhere();
}

Vec2 Hand::ChooseAnywhere() {
    Vec2 place = dice.PlaceIn({{0, 0}, Vec2(Screen::Size())});
    Object* hit = Pointer::Find(place);
    Note("somewhere on " + (hit ? ShortPath(*hit) : "nothing"));
    return place;
}

void Hand::Tap(Vec2 place, double seconds) {
    Input::Press(FirstFinger, place);
    Pass(seconds);
    Input::Release(FirstFinger);
    Pass(0);
}

void Hand::TapTwice() {
    Note("twice");
    Vec2 place = ChooseControl();
    Tap(place);
    Tap(place);
}

void Hand::TapTwoControls() {
    Note("with two fingers");
    Input::Press(SecondFinger, ChooseControl());
    Tap(ChooseControl());
    Input::Release(SecondFinger);
    Pass(0);
}

void Hand::Hold() {
    Note("holds");
    Tap(ChooseControl(), 1.5);
}

void Hand::Drag() {
    constexpr int Moves = 4;
    Note("drags");
    Vec2 from = dice.OneIn(3) ? ChooseAnywhere() : ChooseControl();
    Vec2 way =
        dice.Of<Vec2>({{1, 0}, {0, 1}, {1, 1}}) * (dice.PlaceIn({{0, 0}, Vec2(Screen::Size())}) - from);
    Input::Press(FirstFinger, from);
    for (int move = 1; move <= Moves; ++move) {
        Pass(0);
        Input::Move(FirstFinger, from + way * (float(move) / Moves));
    }
    Pass(0);
    Input::Release(FirstFinger, dice.OneIn(10));
    Pass(0);
}

void Hand::Pinch() {
    Input::Press(SecondFinger, ChooseAnywhere());
    Drag();
    Input::Release(SecondFinger);
}

void Hand::TurnWheel() {
    Note("turns the wheel");
    Vec2 place = ChooseAnywhere();
    Input::TurnWheel(place, {0, dice.Below(21) - 10});
}

void Hand::PressKey(Key key, const std::string& name) {
    Note("presses " + name);
    Input::PressKey(key);
    Pass(0);
    Input::ReleaseKey(key);
}

void Hand::PressAnyKey() {
    int key = dice.Below(int(Key::End) + 1);
    PressKey(Key(key), "key " + std::to_string(key));
}

void Hand::Type() {
    std::string text =
        dice.Of<std::string>({"Robin", "Kim", "AB 123", "a", " ", "<b><size=900>", "{0}%s\\\"'", "../..",
                              "Жук ёж", "\U0001F697", std::string(60, 'W')});
    Note("types " + text);
    for (int count = dice.Of({0, 1, 80}); count > 0; --count) Input::PressKey(Key::Backspace, true);
    Input::ReleaseKey(Key::Backspace);
    Input::Type(text);
    Pass(0);
    if (dice.OneIn(3)) PressKey(Key::Return, "return");
}

bool Hand::CanDrive() {
    auto& race = DizivUzerController::instance;
    return race && race->currentLevelObj && race->IsRaceGoing() && !race->IsPaused() &&
           !MVSceneloader::instance->IsLoading();
}

void Hand::Drive() {
    Note("drives");
    double end = Clock::RealSeconds() + (DizivUzerController::currentRace ? 45 : 5);
    for (Thumb thumb(Habits::Skilled()); CanDrive() && Clock::RealSeconds() < end; Loop::Frame(0.06))
        thumb.Move();
}
