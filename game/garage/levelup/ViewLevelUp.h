#pragma once
#include "engine/core/Event.h"
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"
#include "game/garage/levelup/LevelUpPoints.h"

class CarStats;
class LevelCircle;
class LevelUpEffect;
class MVButton;
class PointSlot;
class SoundSource;
class Sprite;
class StatMarkers;
class Text;
class ViewCarStats;

// Where the player spreads the three points of a car's next level over its stats, and pays for it.
class ViewLevelUp : public Component {
public:
    Event<const Stats&> onLevelUpCar; // the player has confirmed these points
    Event<> onPostUpgradedCar;        // it closes after that, whatever the backend has said

    void SetToCar(const Ptr<Car>& car);
    // The backend has agreed. A player who has left meanwhile just gets the new numbers.
    void ShowLevelUpEffect();
    // It has not; the points stay as they are placed.
    void AllowAgain();

    // 0 top speed, 1 acceleration, 2 handling.
    void AddToStat(int stat);
    void RemovePoint(int point);
    void LevelUp_Bttn();
    void Bttn_Back();

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void SetCost(Car::UpgradeIssue issue);
    void ShowPoints();
    void UpdateButtonStatus();
    Routine ShowTipIE();
    Routine HideCountersIE();

    Ref<ViewCarStats> scannedCarStats;
    Ref<LevelUpEffect> effect;
    Ref<StatMarkers> markers;
    Ref<CarStats> carStats;
    Ref<LevelCircle> _carLevelCircle;
    Ref<MVButton> _upgradeBttn, backButton;
    Ref<Object> upgradeButton; // around the button and the cost
    Ref<Object> insufficientResourcesObj, statsPointObj, cameraSettingsObj, onboardingTipPosition;
    Ref<Text> costText, insufficientResourcesText;
    std::vector<Ref<PointSlot>> statPoints;
    std::vector<AssetPtr<Sprite>> statSprites;
    std::vector<Color> statColors;
    std::vector<Ref<SoundSource>> upgradeButtonsSounds;
    Ref<SoundSource> ss_ShowCustomize;

    Ptr<Car> currentCar, copyOfCurrentCar; // the copy stays as the car was before
    LevelUpPoints points;
    bool justupgraded = false, _showingLevelUp = false;

    SCENE_FIELDS(scannedCarStats, effect, markers, carStats, _carLevelCircle, _upgradeBttn, backButton,
                 upgradeButton, insufficientResourcesObj, statsPointObj, cameraSettingsObj,
                 onboardingTipPosition, costText, insufficientResourcesText, statPoints, statSprites,
                 statColors, upgradeButtonsSounds, ss_ShowCustomize)
    SCENE_OPERATIONS(AddToStat, RemovePoint, LevelUp_Bttn, Bttn_Back)
};
