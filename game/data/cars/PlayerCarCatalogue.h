#pragma once
#include "engine/core/Fields.h"
#include <optional>

// What the player knows of a car type.
struct CarCataLogueCar {
    std::string uni_key;
    int timesScanned = 0;
    bool seen = false, owned = false;
    int64_t firstSeen = 0;

    FIELDS(uni_key, timesScanned, seen, owned, firstSeen)
};

enum class CarCatalougeStatus { UNKNOWN, SEEN, OWNED };

struct PlayerCarCatalogue {
    std::vector<CarCataLogueCar> data; // one for each car type at most

    void UpdateCar(const CarCataLogueCar& car);
    int GetAmountOfOwned() const;
    // A type of which the player has parts counts as seen.
    CarCatalougeStatus GetCatalougeStatusOfCar(const std::string& uni_key) const;
    // None unless the player owns the type.
    std::optional<CarCataLogueCar> GetCatalougeCar(const std::string& uni_key) const;
    // Tells the backend, unless the type is known already.
    void SawACar(const std::string& key) const;

    // Up to which workshop level the player has every car type.
    int HighestWorkshopLevelScanned() const;
    void SetHighestWorkshopAchievement() const;

    FIELDS(data)
};
