#include "game/garage/levelup/LevelUpEffect.h"
#include "engine/audio/EngineSound.h"
#include "engine/core/math/Random.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/render/rig/Director.h"
#include "engine/render/rig/TargetGroup.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/text/Text.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/core/sound/SoundSource.h"
#include "game/data/cars/CarAssets.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/garage/levelup/PointSlot.h"
#include "game/garage/profile/CarStage.h"
#include "game/garage/profile/DragToRotateObject.h"
#include "game/garage/widgets/CarStats.h"
#include "game/garage/widgets/LevelCircle.h"
#include "game/ui/resources/RessourceFlights.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarSpawner.h"

REGISTER_COMPONENT(LevelUpEffect);

void LevelUpEffect::Play(const Ptr<Car>& before, const LevelUpPoints& placed) {
    car = before;
    points = placed;
    ss_UpgradeDone->PlaySound();
    _carRotator->SetEnabled(false);
    Tweens::Rotate(stage->Turntable(), Euler({0, 210, 0}), 1).With(Ease::QuadOut);
    FlyPriceIn();
    Start(CountCostDownIE());
    Start(CountStatsDownIE());
    Start(RevEngineIE());
    Start(PlayIE());
}

Routine LevelUpEffect::PlayIE() {
    co_await Seconds(0.5);
    MVSoundManager::Play(&MVSoundManager::ss_ToolboxCountParts);
    co_await Seconds(0.1);
    cameraLevelUpEffectObj->SetActive(true);
    if (Car3DModel* model = stage->Model()) model->CarShake(1.2f, 0.2f);
    Tweens::Scale(*upgradeButton, 0, 0.2f).Delay(1.5f);
    co_await Seconds(1.9);
    for (int slot = 0; slot < LevelUpPoints::maxUpgrade; ++slot) {
        Start(MoveUpIconIE(slot));
        co_await Seconds(1);
    }
    co_await Seconds(0.1);
    ReturnCarToNormal();
    co_await Seconds(0.9);
    co_await ShowNewLevelIE();
}

void LevelUpEffect::FlyPriceIn() {
    auto fly = [this](RessourcesIcons type, int amount, float earliest, float latest) {
        MVResources& counters = *MVResources::instance;
        counters.flights->Spawn3DRessource({.type = type,
                                            .amount = amount,
                                            .from = &counters.GetRessourcesTransform(type),
                                            .yOffset = -75,
                                            .delayMin = earliest,
                                            .delayMax = latest,
                                            .randomPositionMultiplier = 0.5f,
                                            .overwriteMoveTo = priceTarget});
    };
    fly(RessourcesIcons::PARTS, car->carData->upgrade_2->parts_cost, 0.1f, 0.2f);
    fly(RessourcesIcons::TOOLS, car->carData->upgrade_2->tools_cost, 0.6f, 0.8f);
}

Routine LevelUpEffect::CountCostDownIE() {
    constexpr float Length = 0.3f;
    UpgradeLevel left = *car->carData->upgrade_2;
    auto show = [&] {
        costText->SetText(FillText(Localized("cost"), MVResources::GetRessourcesStringUpgradeWithZero(left)));
    };
    show();
    co_await Seconds(0.3);
    for (int* amount : std::array{&left.parts_cost, &left.tools_cost}) {
        co_await Seconds(0.3);
        float whole = float(*amount);
        for (float time = 0; *amount > 0; time += Clock::FrameTime()) {
            *amount = int(Clamp01(1 - time / Length) * whole);
            show();
            co_await NextFrame();
        }
    }
}

// The previews fall back to what the car could do, for the points to raise them again.
Routine LevelUpEffect::CountStatsDownIE() {
    co_await Seconds(0.5);
    for (float share = 0; share < 1;) {
        share += Clock::FrameTime() * 4;
        for (int stat = 0; stat < std::ssize(LevelUpPoints::StatOrder); ++stat) {
            CarStats::Stat which = LevelUpPoints::StatOrder[size_t(stat)];
            carStats->SetUpgrade(Lerp(points.Raised(*car, stat), car->GetStat(which), share), which);
        }
        co_await NextFrame();
    }
}

Routine LevelUpEffect::RevEngineIE() {
    co_await Seconds(2.3);
    const CarSounds& sounds = MVManagers::instance->mvCarhandler->GetCarSound(car->carData->unicar()->Engine);
    engineObj = sounds.carEnginePrefab.LoadNow()->Instantiate(&stage->Turntable()).Get<EngineSound>();
    MVSoundManager::SetVolume(*engineObj);
    float rpm = 0, wanted = 0, nextChange = 0.1f;
    bool isRevving = false;
    for (float time = 0; time < 3.5f; time += Clock::FrameTime()) {
        if (time > nextChange) {
            isRevving = !isRevving;
            wanted = float(isRevving ? Random::Range(6000, 10000) : Random::Range(2000, 4000));
            nextChange = time + Random::Range(0.2f, isRevving ? 0.3f : 0.6f);
        }
        rpm = Lerp(rpm, wanted, Clock::FrameTime() * (isRevving ? 2 : 4));
        engineObj->currentRpm = rpm;
        co_await NextFrame();
    }
    for (float time = 0; time < 0.3f; time += Clock::FrameTime()) {
        engineObj->currentRpm = rpm * (1 - time / 0.3f);
        co_await NextFrame();
    }
    engineObj->object->Destroy();
}

Routine LevelUpEffect::MoveUpIconIE(int slot) {
    constexpr float Flight = 0.6f;
    int stat = points.StatIn(slot).value();
    CarStats::Stat which = LevelUpPoints::StatOrder.at(size_t(stat));
    statPoints.at(size_t(slot))->FlyTo(carStats->GetStatsIcon(which), Flight);
    if (Car3DModel* model = stage->Model()) {
        if (slot == 0) {
            CarSpawner::AddSmokeWheelsRandomMovement(*model);
            FrameWholeCar(*model);
        }
        if (slot == 2) PanAlongWheels(*model);
        model->SetCarPose(slot);
        ShowCloseUp(slot);
    }
    co_await Seconds(Flight);
    MVSoundManager::Play(&MVSoundManager::ss_PayGreens);
    carStats->PopStat(which);
    carStats->SetStat(points.Raised(*car, stat, slot + 1), which);
}

Routine LevelUpEffect::ShowNewLevelIE() {
    director->blendStyle = BlendStyle::EaseInOut;
    _carLevelCircle->ShowLevelUp();
    MVSoundManager::Play(&MVSoundManager::ss_LevelUpReady);
    co_await Seconds(0.5);
    MVSoundManager::Play(&MVSoundManager::ss_LevelUpStart);
    co_await Seconds(0.25);
    if (Car3DModel* model = stage->Model()) model->CarJump(false);
    confetti->SetActive(true);
    cameraLevelUpEffectPopObj->SetActive(true);
    auto& flash = *cameraLevelUpEffectPopObj->Get<CanvasGroup>();
    flash.SetAlpha(1);
    flash.FadeTo(0, 0.16f).With(Ease::QuadOut);
    co_await Seconds(0.16);
    cameraLevelUpEffectPopObj->SetActive(false);
}

void LevelUpEffect::FrameWholeCar(Car3DModel& model) {
    _targetGroup->targets.clear();
    for (size_t i = 0; i < 5; ++i) // the body and its wheels
        _targetGroup->targets.push_back({model.renders.at(i)->object, 1, model.largeCar ? 3.5f : 1});
}

void LevelUpEffect::PanAlongWheels(Car3DModel& model) {
    _targetGroup->targets = {{.object = _tempTargetObj}};
    _tempTargetObj->transform.SetPosition(model.renders.at(4)->GetTransform().Position());
    Tweens::Move(*_tempTargetObj, model.renders.at(2)->GetTransform().Position(), 1.5f).With(Ease::QuadInOut);
}

// With cuts: the straight way from one to the next leads through the car.
void LevelUpEffect::ShowCloseUp(std::optional<int> slot) {
    if (slot) director->blendStyle = BlendStyle::Cut;
    for (int i = 0; i < std::ssize(_levelUpCameras); ++i) _levelUpCameras[size_t(i)]->SetActive(slot == i);
}

void LevelUpEffect::ReturnCarToNormal() {
    ShowCloseUp({});
    _carRotator->SetEnabled(true);
    Car3DModel* model = stage->Model();
    if (!model) return;
    model->AddRotationOffset(0);
    model->RemoveRotationFromWheels();
    model->RemoveRandomCarMovement();
    model->RemoveWheelSmoke();
    model->ReturnToOriginalRotation();
}

void LevelUpEffect::OnDisabled() {
    if (!std::exchange(car, nullptr) || !stage) return;
    for (auto& slot : statPoints) slot->PutBack();
    for (Object* moved : {&stage->Turntable(), _tempTargetObj.Get(), upgradeButton.Get()})
        Tweens::Cancel(*moved);
    if (engineObj) engineObj->object->Destroy();
    ReturnCarToNormal();
    director->blendStyle = BlendStyle::EaseInOut;
    for (auto& layer : {cameraLevelUpEffectObj, cameraLevelUpEffectPopObj, confetti}) layer->SetActive(false);
}
