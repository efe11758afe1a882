/*
 * Moves the dial to the first touch and draws the speed on it as a needle, a ring and a number.
 * Each late update handles the touch first, then the needle, whose smoothed arrowRotation also
 * drives the ring, and last the number. The smoothed values live in fields from frame to frame,
 * while the random trembling is added only to what is drawn and so never builds up. Pausing stops
 * the drawing but not the watching of touches.
 */
#include "game/race/hud/Speedometer.h"
#include "engine/core/math/Random.h"
#include "engine/core/time/Clock.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/input/Pointer.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/MVLocalSettings.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"
#include "game/race/hud/DizivUzerUI.h"
#include <algorithm>

REGISTER_COMPONENT(Speedometer);

static constexpr float HighestOnDial = 120;
// How much of the dial's ring the revolutions fill.
static constexpr float FullRevolutions = 0.35f, RevolutionsAtStart = 0.33653843f;
static const Vec2 DialReach(150, 230); // to its sides and upwards

using InputState = DizivUzerController::CarInputState;

void Speedometer::OnCreated() {
    speedometerGraphics->SetActive(MVLocalSettings::showSpeedometer);
    if (LocalizationManager::instance) speedometerUnit->SetText(LocalizationManager::GetSpeedUnit());
}

void Speedometer::Show() {
    object->SetActive(true);
    // Hide leaves the scale at 0, so activating the object alone would not make it visible.
    object->transform.SetLocalScale(1);
}

void Speedometer::Hide() {
    Tweens::Cancel(*object);
    Tweens::Scale(*object, 0, 0.2f).OnComplete([shown = object] { shown->SetActive(false); });
}

void Speedometer::SetPaused(bool set) {
    Tweens::Cancel(*object);
    // Unscaled, so that the dial can shrink and grow while game time stands still. The object
    // stays active, unlike after Hide.
    if (set)
        Tweens::Scale(*object, 0, 0.1f).With(Ease::QuadIn).Unscaled();
    else
        Tweens::Scale(*object, 1, 0.15f).With(Ease::Spring).Unscaled();
}

void Speedometer::OnLateUpdate() {
    const DizivUzerController& race = *dizivUzerController;
    // This comes before the pause check so that a press on a button during the pause is noticed.
    // Otherwise the dial would jump to that finger as soon as the race goes on.
    if (!Input::Touches().empty()) FollowTouch(Input::Touches()[0]);
    if (race.IsPaused()) return;
    const CarController& car = *race.carController;
    float currentSpeed = car.CurrentSpeed() * (car.jumpTime > 0.1f ? 5 : 1); // the wheels spin in the air
    ShowNeedle(currentSpeed, race.currentCarInputState == InputState::ACCELERATING);
    // The number flickers more at speed: by up to 0.5 either way at 30, and by 2 from 120 on.
    ShowNumber(car, std::clamp(currentSpeed / 60, 0.0f, 2.0f));
}

void Speedometer::FollowTouch(const Touch& touch) {
    // What lies under the finger is looked up only when it goes down, so a drag that began on a
    // button never moves the dial, even after leaving the button.
    if (touch.phase == Touch::Phase::Began) {
        const Object* touched = Pointer::Find(touch.position);
        isOnButton = touched && touched->GetInParents<PressTarget>();
    }
    auto* canvas = object->GetInParents<Canvas>();
    if (!canvas || isOnButton || dizivUzerController->IsPaused()) return;
    float scale = canvas->Outermost().Scale();
    Vec2 screen = Vec2(Screen::Size()) / scale, place = touch.position / scale;
    // A thumb rests at the bottom, but a pointer where the car is.
    if (touch.isMouse)
        place = glm::clamp(place, Vec2(DialReach.x, 40),
                           Vec2(screen.x - DialReach.x, screen.y / 4 - DialReach.y));
    // Positions count from the middle of the canvas: on a canvas of 960 by 540 units, a touch at
    // (480, 270) gives (0, 0).
    object->GetRect().SetAnchoredPosition(place - screen / 2.0f);
}

void Speedometer::ShowNeedle(float currentSpeed, bool isAccelerating) {
    float time = Clock::FrameTime();
    sizeLerp = Lerp(sizeLerp, isAccelerating ? 1.0f : 0.0f, time * 7);
    speedometerFingerObj->transform.SetLocalScale(sizeLerp);

    // One unit of speed is one degree, up to 120. The tremble reaches its full 2 degrees at 100.
    arrowRotation = std::clamp(Lerp(arrowRotation, currentSpeed, time * 5), 0.0f, HighestOnDial);
    float tremble = Random::Range(0.0f, std::min(arrowRotation / 50, 2.0f));
    speedometerArrow->transform.SetLocalEuler({0, 0, tremble - arrowRotation});

    // At the needle's limit of 120 the formula gives 125 / 130 * 0.35, about 0.3365, so the
    // countdown shows the same ring as full speed.
    float revolutions =
        dizivUzerController->inCountDown ? RevolutionsAtStart : (arrowRotation + 5) / 130 * FullRevolutions;
    fillAmount = Lerp(fillAmount, isAccelerating ? revolutions : 0, time * (isAccelerating ? 8 : 2));
    speedometerRevolutions->SetAmount(fillAmount - Random::Range(0.0f, 0.005f));
}

void Speedometer::ShowNumber(const CarController& car, float randomAdd) {
    float speed = 0;
    if (dizivUzerController->currentCarInputState != InputState::NONE) {
        float value = car.CurrentSpeedRaw() * dizivUzerController->dizivUzerUI->topSpeedMultiplier;
        // In the air the number doubles, and the value is kept out of the top speed, since the car
        // is not really that fast.
        if (car.jumpTime > 0.1f)
            value *= 2;
        else
            dizivUzerController->SetTopSpeed(value);
        speed = LocalizationManager::ConvertUnit(value, false) + Random::Range(-randomAdd, randomAdd);
    }
    char text[8];
    // The lower limit keeps the flicker from showing a minus sign near 0, and the upper one keeps
    // the text within four digits. A speed of 7.4 reads 007.
    std::snprintf(text, sizeof text, "%03.0f", double(std::clamp(speed, 0.0f, 1000.0f)));
    speedometerText->SetText(text);
}
