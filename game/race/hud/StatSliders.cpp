/*
 * Couples three sliders to the stats of the current race. ShowStats copies the stats to the
 * sliders, and OnSetSlider reads all three back, whichever was moved, and hands them to the car.
 */
#include "game/race/hud/StatSliders.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Slider.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"

REGISTER_COMPONENT(StatSliders);

static constexpr float HighestStat = 150;

void StatSliders::ShowStats() {
    const DizivUzerController& race = *dizivUzerController;
    topSpeedSlider->SetValue(race.carTopSpeed / HighestStat);
    accelerationSlider->SetValue(race.carsAcceleration / HighestStat);
    handlingSlider->SetValue(race.carHandling / HighestStat);
}

static float Read(Slider& slider, const std::string& name) {
    // A slider at 0.333 gives 49.95, which becomes 50; the conversion to int alone would show 49
    // while the car got another value.
    float value = std::round(slider.Value() * HighestStat);
    // The label has to be the slider's fourth child.
    slider.object->Child(3).Get<Text>()->SetText(name + std::to_string(int(value)));
    return value;
}

void StatSliders::OnSetSlider() {
    if (!object->IsActiveInScene()) return;
    DizivUzerController& race = *dizivUzerController;
    race.carTopSpeed = Read(*topSpeedSlider, "TOPSPEED ");
    race.carsAcceleration = Read(*accelerationSlider, "ACCELERATION ");
    race.carHandling = Read(*handlingSlider, "HANDLING ");
    race.carController->SetCarStats(race.carTopSpeed, race.carsAcceleration, race.carHandling);
}
