#pragma once
#include "engine/scene/Component.h"
#include "game/garage/levelup/LevelUpPoints.h"

class Car3DModel;
class CarStage;
class CarStats;
class Director;
class DragToRotateObject;
class EngineSound;
class LevelCircle;
class PointSlot;
class SoundSource;
class TargetGroup;
class Text;

// Celebrates a car's new level: the price is paid into it, it revs up, and its points fly into the stats. All
// of it ends when the screen is hidden.
class LevelUpEffect : public Component {
public:
    // The car as it was before.
    void Play(const Ptr<Car>& before, const LevelUpPoints& placed);

    void OnDisabled() override;

private:
    Routine PlayIE();
    void FlyPriceIn();
    Routine CountCostDownIE();
    Routine CountStatsDownIE();
    Routine RevEngineIE();
    Routine MoveUpIconIE(int slot);
    Routine ShowNewLevelIE();

    void FrameWholeCar(Car3DModel& model);
    void PanAlongWheels(Car3DModel& model);
    // None for the usual view.
    void ShowCloseUp(std::optional<int> slot);
    void ReturnCarToNormal();

    Ref<CarStage> stage;
    Ref<DragToRotateObject> _carRotator;
    Ref<Director> director;
    Ref<TargetGroup> _targetGroup; // of the close-ups
    Ref<Object> _tempTargetObj, cameraLevelUpEffectObj, cameraLevelUpEffectPopObj, confetti;
    std::vector<Ref<Object>> _levelUpCameras; // by slot
    std::vector<Ref<PointSlot>> statPoints;
    Ref<CarStats> carStats;
    Ref<LevelCircle> _carLevelCircle;
    Ref<Text> costText;
    Ref<Object> upgradeButton, priceTarget;
    Ref<SoundSource> ss_UpgradeDone;

    Ptr<Car> car; // while it plays
    LevelUpPoints points;
    Ref<EngineSound> engineObj;

    SCENE_FIELDS(stage, _carRotator, director, _targetGroup, _tempTargetObj, cameraLevelUpEffectObj,
                 cameraLevelUpEffectPopObj, confetti, _levelUpCameras, statPoints, carStats, _carLevelCircle,
                 costText, upgradeButton, priceTarget, ss_UpgradeDone)
};
