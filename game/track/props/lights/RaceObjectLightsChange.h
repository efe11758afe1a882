#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneEvent.h"
#include "game/data/colors/CarColor.h"
#include <array>

// Start lights and traffic lights: a green, a yellow and a red group of lamps. Each lamp is a mesh, and may
// have a glowing sprite as its first child.
class RaceObjectLightsChange : public Component {
public:
    enum class LightMode { Triggers, Timer, StartCountDown, FinalRound, Flash, Simulate, None };
    enum class CountDownModes { SingleRow, AddRow, All };

    SceneEvent OnLightsGreen, OnLightsRed; // of the simulated cycle

    // Each lights its group alone.
    void TriggerGreen() { TurnOnGreen(); }
    void TurnOnGreen() { ShowPattern({true, false, false}); }
    void TurnOnYellow() { ShowPattern({false, true, false}); }
    void TurnOnRed() { ShowPattern({false, false, true}); }
    void TurnOffAllLamps() { ShowEverywhere(Off); }
    void StartTimer() { shouldTimerCount = true; }

    void OnCreated() override;
    void OnUpdate() override;

private:
    enum Look { Green, Yellow, Red, Off };

    // A flag for each group: green, yellow, red.
    void ShowPattern(std::array<bool, 3> pattern);
    void ShowEverywhere(Look look);
    void ShowGroup(Look group, Look look);
    void OnCountDown(int count);
    void RunTimer();
    void Flash();
    void Simulate();

    LightMode mode = LightMode::Timer;
    CountDownModes countDownMode = CountDownModes::AddRow;
    AssetPtr<Material> LightMaterial;
    AssetPtr<CarColor> green, yellow, red, off;
    std::vector<Ref<Object>> greenLamps, yellowLamps, redLamps;
    float TimeBetweenChange = 0.75f;
    std::vector<int> timerPattern{1, 0, 0};
    bool shouldTimerCount = false, flashOnCarPassingFinish = false;
    int amountOfFlashes = 3;
    float timeBetweenFlashes = 0.2f, flashLightPercentage = 0.5f;
    float redTime = 10, redyellowTime = 2, greenTime = 8, yellowTime = 3;

    std::array<AssetPtr<Material>, 4> allMaterials; // of each look
    float currentTimer = 0, flashTimer = 0, simulationTimer = 0;
    int flashes = 0;
    Look announced = Off; // by the last event

    SCENE_FIELDS(mode, countDownMode, LightMaterial, green, yellow, red, off, greenLamps, yellowLamps,
                 redLamps, TimeBetweenChange, timerPattern, shouldTimerCount, flashOnCarPassingFinish,
                 amountOfFlashes, timeBetweenFlashes, flashLightPercentage, redTime, redyellowTime, greenTime,
                 yellowTime, OnLightsGreen, OnLightsRed)
    SCENE_OPERATIONS(TriggerGreen, TurnOnGreen, TurnOnYellow, TurnOnRed, TurnOffAllLamps, StartTimer)
};
ENUM_NAMES(RaceObjectLightsChange::LightMode, Triggers, Timer, StartCountDown, FinalRound, Flash, Simulate,
           None)
ENUM_NAMES(RaceObjectLightsChange::CountDownModes, SingleRow, AddRow, All)
