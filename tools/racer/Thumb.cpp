#include "tools/racer/Thumb.h"
#include "engine/render/screen/Screen.h"
#include "engine/ui/input/Input.h"
#include "game/race/DizivUzerController.h"

static constexpr int Finger = 2;      // no step or test uses it meanwhile
static const Vec2 Place(0.5f, 0.07f); // low on the screen: the speedometer goes where the finger is

void Thumb::Move() { Touch(DizivUzerController::instance->inCountDown || habit()); }

void Thumb::Touch(bool set) {
    if (std::exchange(isTouching, set) == set) return;
    if (set)
        Input::Press(Finger, Vec2(Screen::Size()) * Place);
    else
        Input::Release(Finger);
}
