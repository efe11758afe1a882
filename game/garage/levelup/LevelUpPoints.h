#pragma once
#include "game/data/cars/Car.h"
#include <array>

// The three points of a level, each in a slot, and the stats that they are put on.
class LevelUpPoints {
public:
    static constexpr int maxUpgrade = 3;
    // Buttons, sprites and sounds count stats in this order.
    static constexpr std::array StatOrder = {Car::AttributeStats::MAXSPEED, Car::AttributeStats::ACCELERATION,
                                             Car::AttributeStats::HANDLING};

    // Into the first empty slot, which it answers; none when all are taken.
    std::optional<int> Add(int stat);
    void Remove(int slot) { addedPoints.at(size_t(slot)).reset(); }

    std::optional<int> StatIn(int slot) const { return addedPoints.at(size_t(slot)); }
    bool AreAllPlaced() const;
    // Of the first so many slots.
    Stats Sum(int slots = maxUpgrade) const;
    // What a stat of the car comes to with them.
    float Raised(const Car& car, int stat, int slots = maxUpgrade) const;

private:
    std::array<std::optional<int>, maxUpgrade> addedPoints;
};
