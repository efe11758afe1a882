#pragma once
#include "engine/core/Event.h"
#include "engine/core/Ptr.h"
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"
#include <functional>

class ButtonColor;
class Car3DModel;
class CarColor;
class CarInformation;
class CarRank;
class CarRarity;
class CarStage;
class CarStats;
class CarTag;
class CarTags;
class DragToRotateObject;
class Image;
class LevelCircle;
class MVButton;
class ProfileSheet;
class Template;
class Text;
class TimeUpdateUIText;
class ViewLevelUp;
class WorkshopVisuals;
struct Car;
struct UniCar;

// The profile of a car or of a car type: its model on a stage, and a sheet with all there is to know of it.
class ViewCarStats : public Component {
public:
    Ptr<Car> currentCar; // none while a type is shown
    Ptr<UniCar> currentUnicar;

    Event<> onSimilarScrapped;

    Ref<CarStage> stage;
    Ref<DragToRotateObject> dragToRotateObject;
    Ref<MVButton> upgradeButton, customizeButton;
    Ref<LevelCircle> carLevel_top;
    Ref<Object> favoriteFillObj, hintRoom;

    void SetToCar(Ptr<Car> car, bool showBaseArea, bool showLevelUpBttn, bool showScrapArea);
    // Transparent: the player has none, and may build one.
    void SetToUnicar(const Ptr<UniCar>& unicar, bool setTransparent);
    void SetNickName(const Ptr<Car>& car);
    void SetSimilarCars(const Ptr<Car>& car);
    void SetLevelUpBttn(const Ptr<Car>& car);
    // After level or parts have changed; none is the car that is shown.
    void SetToCarLevelAndUpgrade(Ptr<Car> car = nullptr);
    // After the cars were loaded anew, which brings what a lost answer has not told.
    void FollowCarList();
    bool OffersToBuild() const;
    // The back key does the same.
    void SetBackButtonFunction(std::function<void()> action) { onBackPress = std::move(action); }
    // Back from the workshop or the level-up.
    void DisableSecondaryScreen();

    // The stage. What is done to the model is lost until it has come.
    void SpawnCar(const Ptr<Car>& car, std::function<void()> onSpawned = {});
    Car3DModel* CurrentCarObj() const;
    void SetBackground(const Ptr<Car>& car);
    void SetBackground(const CarTag& tag);
    void SetCarTransparent();
    void SetCarOverrideColor(const Color& color);
    void SetCurrentCarColor(const CarColor& color);
    void SetCurrentCarPlate(const std::string& plate);
    void JumpCurrentCar();
    void JumpCurrentCarWithoutSound();
    void ResetCamera();
    void DisableCameras();

    // The sheet.
    void PopIn();
    void MoveOutUI();
    void MoveInUI();
    void PopFavoriteButton();

    void Bttn_Back();
    void Bttn_ShowLevelUpCar();
    void Bttn_ShowCustomizeCar();
    void Bttn_UpgradeCarDisabled();
    void Bttn_UnicarParts();
    void Bttn_CarParts();

    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;

private:
    void ShowAreas(bool ofCar);
    void ShowSimilarCount();
    void SetCooldown(const Car& car);
    void SetBuildButton(const UniCar& unicar);
    void RenewCurrentCar();

    Ref<ProfileSheet> sheet;
    Ref<Object> _topArea, _unicarArea, _baseArea, _similiarArea, _infoArea, _baseButtonArea;
    Ref<Object> _favObj, nicknameObj, backButtonObj, unicarBuildButtonObj;
    Ref<Object> _hidePriceObj, _noSimilarObj, _notSpottedYetObj, similarCarsObj;
    Ref<LevelCircle> carLevel_unicar;
    Ref<CarStats> carStats, _baseCarStats;
    Ref<CarRank> _carRank;
    Ref<CarTags> _carTags, _carTagsUnicar;
    Ref<CarRarity> _carRarity, _carRarityUnicar;
    Ref<CarInformation> _carInformation;
    Ref<Image> carUnicarLogo;
    Ref<Text> nickname, scrapReward, buildPrice, similarHeadline;
    Ref<TimeUpdateUIText> _timeLeftUpdateUI;
    Ref<MVButton> maxLevelButton, buildButton;
    AssetPtr<ButtonColor> customizeCarColor;
    AssetPtr<Template> similarCarTemplate;
    // Only in the garage.
    Ref<WorkshopVisuals> workshopVisuals;
    Ref<Object> carWorkshopObj;
    Ref<ViewLevelUp> carLevelUpObj;

    std::function<void()> onBackPress;
    int similarCount = 0;
    double lastCooldown = 0; // when it was looked at

    SCENE_FIELDS(stage, dragToRotateObject, upgradeButton, customizeButton, carLevel_top, favoriteFillObj,
                 hintRoom, sheet, _topArea, _unicarArea, _baseArea, _similiarArea, _infoArea, _baseButtonArea,
                 _favObj, nicknameObj, backButtonObj, unicarBuildButtonObj, _hidePriceObj, _noSimilarObj,
                 _notSpottedYetObj, similarCarsObj, carLevel_unicar, carStats, _baseCarStats, _carRank,
                 _carTags, _carTagsUnicar, _carRarity, _carRarityUnicar, _carInformation, carUnicarLogo,
                 nickname, scrapReward, buildPrice, similarHeadline, _timeLeftUpdateUI, maxLevelButton,
                 buildButton, customizeCarColor, similarCarTemplate, workshopVisuals, carWorkshopObj,
                 carLevelUpObj)
    SCENE_OPERATIONS(Bttn_Back, Bttn_ShowLevelUpCar, Bttn_ShowCustomizeCar, Bttn_UpgradeCarDisabled,
                     Bttn_UnicarParts, Bttn_CarParts)
};
