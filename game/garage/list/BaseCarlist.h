#pragma once
#include "game/data/races/MVRaceRequirements.h"
#include "game/garage/list/CarSorting.h"
#include "game/ui/lists/BasePoolList.h"

class CarListCarButton;
class CarSortingBttn;

// The player's cars as a list that scrolls. Its owner sets filters and order, calls SortNow, then CreateList.
class BaseCarlist : public BasePoolList {
public:
    using SortTypes = CarSortTypes;
    using OnCar = std::function<void(const std::string& carID)>;

    // Which cars a race admits.
    struct DisableFromList : MVRaceRequirements {
        bool carReady = false; // none that is on cooldown

        static DisableFromList FromRace(const MVRaceRequirements& race, bool carReady);
        bool CanUseCar(const Car& car) const;
    };
    static int GetQualifiedCars(const std::optional<DisableFromList>& filter);
    static int GetQualifiedAndReadyCars(DisableFromList filter);

    std::vector<Ptr<Car>> availableCars; // those that are listed
    std::optional<DisableFromList> disableFromList;
    GameVehicleTag currentCarTag = GameVehicleTag::Unknown; // all cars
    SortTypes currentSortingType = SortTypes::SCORE;

    // The cars are chosen inside the call; their rows come two frames later.
    void CreateList(OnCar onPress, OnCar onLevelPress);
    // Cars have come, gone or changed: the player goes on where the list stands.
    void RenewRows();
    void ScrollToHead();
    void CreatePool();
    // Reorders the car handler's own list.
    void SortNow() const;
    void SetCurrentTrackTag(GameVehicleTag tag) { currentTrackTag = tag; }
    virtual void SetSortingMethod(SortTypes type) { currentSortingType = type; }
    void SetSortingBttnIcon();
    virtual void Bttn_Sort();

    // None while the car is far from the view.
    CarListCarButton* GetButtonForCar(const std::string& carID) const;
    void UpdateButtonForCar(const std::string& carID);
    void UpdateButtonImages();

    void CreateAtIndex(int index) override;
    void RemoveAtIndex(int index) override;

protected:
    virtual void BeforeCreateList() { ScrollToHead(); }
    virtual void AfterCreateList() {}
    virtual void AfterAttachingRows() {}

    Ref<Object> firstUpgradeObj; // the first row whose car can be levelled up

private:
    static Routine CreateListIE(Ref<BaseCarlist> list);
    void ChooseCars();
    bool IsListed(const Car& car) const;

    AssetPtr<Template> carTemplate;
    Ref<CarSortingBttn> _sortingBttn; // optional

    std::unordered_map<std::string, Ref<CarListCarButton>> _carButtonDictionary;
    GameVehicleTag currentTrackTag = GameVehicleTag::Unknown;
    OnCar onButtonPress, onLevelButtonPress;
    RoutineHandle createListRoutine;

    SCENE_FIELDS(carTemplate, _sortingBttn)
    SCENE_OPERATIONS(Bttn_Sort)
};
