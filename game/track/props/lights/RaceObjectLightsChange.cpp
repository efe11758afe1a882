#include "game/track/props/lights/RaceObjectLightsChange.h"
#include "engine/core/time/Clock.h"
#include "engine/render/SpriteRenderer.h"
#include "game/race/DizivUzerController.h"
#include <algorithm>

REGISTER_COMPONENT(RaceObjectLightsChange);

void RaceObjectLightsChange::OnCreated() {
    auto make = [&](const CarColor& color, const char* name) {
        AssetPtr<Material> material = LightMaterial->Copy();
        material->SetColor(color.color);
        material->name = name;
        return material;
    };
    allMaterials = {make(*green, "greenLight"), make(*yellow, "yellowLight"), make(*red, "redLight"),
                    make(*off, "offLight")};
    TurnOffAllLamps();
    auto& race = DizivUzerController::instance;
    if (!race) return;
    if (mode == LightMode::StartCountDown)
        race->onCountDown.Add(this, [this](int count) { OnCountDown(count); });
    if (flashOnCarPassingFinish)
        race->onPassRaceline.Add(this, [this](auto state) {
            mode = state == DizivUzerController::RoundsState::Last ? LightMode::FinalRound : LightMode::Flash;
        });
}

void RaceObjectLightsChange::ShowPattern(std::array<bool, 3> pattern) {
    for (Look group : {Green, Yellow, Red}) ShowGroup(group, pattern[group] ? group : Off);
}

void RaceObjectLightsChange::ShowEverywhere(Look look) {
    for (Look group : {Green, Yellow, Red}) ShowGroup(group, look);
}

void RaceObjectLightsChange::ShowGroup(Look group, Look look) {
    Color glow = look == Off ? Color(0, 0, 0, 0) : allMaterials[look]->GetColor();
    if (glow.a > 0.98f) glow.a = 0.4f;
    for (auto& lamp : group == Green ? greenLamps : group == Yellow ? yellowLamps : redLamps) {
        lamp->Get<Renderer>()->SetMaterial(allMaterials[look]);
        if (lamp->ChildCount() == 0) continue;
        if (auto* sprite = lamp->Child(0).Get<SpriteRenderer>()) sprite->SetColor(glow);
    }
}

void RaceObjectLightsChange::OnCountDown(int count) {
    auto look = Look(std::clamp<int>(count, Green, Off)); // the looks stand in the order of the numbers
    if (countDownMode == CountDownModes::All) return ShowEverywhere(look);
    for (Look group : {Green, Yellow, Red}) {
        bool isOn = countDownMode == CountDownModes::AddRow ? group >= look : group == look;
        ShowGroup(group, isOn ? group : Off);
    }
}

void RaceObjectLightsChange::OnUpdate() {
    if (mode == LightMode::Timer && shouldTimerCount) RunTimer();
    if (mode == LightMode::Flash || mode == LightMode::FinalRound) Flash();
    if (mode == LightMode::Simulate) Simulate();
}

void RaceObjectLightsChange::RunTimer() {
    currentTimer += Clock::FrameTime();
    if (currentTimer < TimeBetweenChange) return;
    currentTimer = 0;
    ShowPattern({timerPattern.at(1) != 0, timerPattern.at(2) != 0, timerPattern.at(0) != 0});
    std::ranges::rotate(timerPattern, timerPattern.begin() + 1);
}

void RaceObjectLightsChange::Flash() {
    flashTimer += Clock::FrameTime();
    if (flashTimer < timeBetweenFlashes) return;
    ShowEverywhere(flashTimer < timeBetweenFlashes * (1 + flashLightPercentage) ? Yellow : Off);
    if (flashTimer < 2 * timeBetweenFlashes) return;
    flashTimer = 0;
    if (++flashes < amountOfFlashes) return;
    flashes = 0;
    mode = LightMode::None;
}

void RaceObjectLightsChange::Simulate() {
    float greenFrom = redTime + redyellowTime, greenTo = greenFrom + greenTime;
    simulationTimer += Clock::FrameTime();
    if (simulationTimer >= greenTo + yellowTime) simulationTimer = 0;
    bool isRed = simulationTimer < redTime,
         isGreen = simulationTimer >= greenFrom && simulationTimer < greenTo;
    ShowPattern({isGreen, !isRed && !isGreen, simulationTimer < greenFrom});
    if (isRed && std::exchange(announced, Red) != Red) OnLightsRed.Raise();
    if (isGreen && std::exchange(announced, Green) != Green) OnLightsGreen.Raise();
}
