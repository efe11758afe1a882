#pragma once
#include "game/garage/list/BaseCarlist.h"

class CarListSwiper;
class CarTagFilter;
class Image;
class MVButton;
class ShowACar;
class SoundSource;
class TMPLowestDenominatorSize;
class Text;

// The garage: the list of the player's cars, and the way into a car's profile and out of it.
class MVCarlist : public BaseCarlist {
public:
    static inline Ref<MVCarlist> instance;

    // Set before the scene is loaded, and emptied when it goes.
    static inline std::string showCar;        // id of the car that is opened with the list
    static inline std::string showUpgradeCar; // the same, to be upgraded
    static inline std::string returnToRace;   // id of the race to go back to from there

    // What the player has chosen last.
    static inline GameVehicleTag lastTag = GameVehicleTag::Unknown;
    static inline SortTypes mvCarlistSort = SortTypes::TOPSPEED;
    static void ForgetPlayer();

    std::string currentCarID; // of the profile; empty while it shows a car type

    ShowACar& GetShowACar() const { return *_showACar; }
    void ShowCar(const std::string& carID);
    void ShowUpgradeCar(const std::string& carID);
    void ShowUnicar(const std::string& uni_key);
    void HideCar();
    void HideCarForce();
    // Makes way for a reveal, list and profile alike.
    void HideCarList();

    // The chosen tag once more stands for all cars.
    void SetCurrentTag(GameVehicleTag newTag);
    void SetSortingMethod(SortTypes type) override;
    void OnScrapUpdateList();

    void Bttn_Sort() override;
    void Bttn_GoToCamera();
    void Bttn_BuyGarageSlot();

    void OnCreated() override { instance = this; }
    void OnStarted() override;
    void OnDestroyed() override;

private:
    void OpenHandedOverCar();
    void OpenCar(const Ptr<Car>& car);
    void OpenProfile();

    void CreateOwnList();
    void BeforeCreateList() override;
    void AfterCreateList() override;
    void AfterAttachingRows() override;

    void HintAtUpgrade();
    void UpdateCarlistAmount();
    void ShowEmptyGarageHint(bool set);
    void OnPlayerLoaded();
    void OnCarsLoaded();

    Ref<ShowACar> _showACar;
    Ref<CarListSwiper> carListSwiper;
    Ref<CarTagFilter> tagFilter;
    Ref<Object> canvasObj, lastObj, hintRoom, _emptyGarageObj;
    Ref<MVButton> buySlot_BttnObj, _emptyGarage_bttn;
    Ref<Text> carAmount_text, zeroCars_text;
    Ref<TMPLowestDenominatorSize> _topLowestDenominator;
    Ref<Image> _carWorkshopImage;
    Ref<SoundSource> ss_ShowCar;

    bool mayHintAtUpgrade = false;

    SCENE_FIELDS(_showACar, carListSwiper, tagFilter, canvasObj, lastObj, hintRoom, _emptyGarageObj,
                 buySlot_BttnObj, _emptyGarage_bttn, carAmount_text, zeroCars_text, _topLowestDenominator,
                 _carWorkshopImage, ss_ShowCar)
    SCENE_OPERATIONS(Bttn_GoToCamera, Bttn_BuyGarageSlot)
};
