#pragma once
#include "engine/scene/Component.h"
#include "game/data/Car.h"
#include "game/data/StatsModifierList.h"

class CarTag;

// The player's cars, and everything that cars are shown with.
class MVCarHandler : public Component {
public:
    // In the order in which the backend sent them, new ones behind; scrapped ones stay until the next load.
    static inline std::vector<Ptr<Car>> playerCarlist;
    static inline std::unordered_map<std::string, Ptr<Car>> playerCarDictionary; // by backend id
    static inline std::vector<std::string> favoriteCars; // ids, in the favourites' order
    static inline bool updateCarlist = true;             // to be fetched again

    static void AddANewCarToCarList(const Ptr<Car>& car);
    static void SetUpDictionary();
    static void SetFavoriteCars();
    // For showing a car: the first one stands in for an unknown id. Code that changes a car uses
    // Car::GetCarFromID.
    static Ptr<Car> GetCar(const std::string& carID);
    // Those that take a place in the garage.
    static int GetCarListCount();
    static int GetCarListIncludingFreeCount();

    Ptr<Car> currentCar; // that the present question or screen is about

    // A made-up car of a static type, for catalogues and rewards.
    static Ptr<CarData> GetUnicarCarData(const std::string& uni_key);
    bool Has3DModelRefrence(const std::string& key) const;

    const CarTag& GetCarTag(GameVehicleTag tag) const;
    const CarTag& GetCarTag(const std::string& text) const;
    const CarTag& GetCarTagFromUniKey(const std::string& uni_key) const;
    // The index is the rarity's value less 1.
    std::string GetRarenessName(int rareness, bool colored) const;
    std::string GetCarRarenessString(const UniCar& unicar) const;
    static std::string GetWorkshopLevelString(int level);

    std::vector<AssetPtr<CarTag>> carTags;
    std::vector<std::string> rarenessNames; // text keys
    StatsModifierList statsModifierList;

private:
    SCENE_FIELDS(carTags, rarenessNames, statsModifierList)
};
