#include "game/garage/levelup/LevelUpPoints.h"
#include <algorithm>

std::optional<int> LevelUpPoints::Add(int stat) {
    auto empty = std::ranges::find(addedPoints, std::optional<int>());
    if (empty == addedPoints.end()) return {};
    *empty = stat;
    return int(empty - addedPoints.begin());
}

bool LevelUpPoints::AreAllPlaced() const {
    return std::ranges::all_of(addedPoints, [](auto& point) { return point.has_value(); });
}

Stats LevelUpPoints::Sum(int slots) const {
    auto on = [&](int stat) {
        return int(std::count(addedPoints.begin(), addedPoints.begin() + slots, stat));
    };
    return {.HANDLING = on(2), .ACCELERATION = on(1), .TOP_SPEED = on(0)};
}

float LevelUpPoints::Raised(const Car& car, int stat, int slots) const {
    Car raised(Make<CarData>(*car.carData));
    Stats own = *car.carData->stats, added = Sum(slots);
    raised.carData->stats =
        Make<Stats>(Stats{own.HANDLING + added.HANDLING, own.ACCELERATION + added.ACCELERATION,
                          own.TOP_SPEED + added.TOP_SPEED});
    return raised.GetStat(StatOrder.at(size_t(stat)));
}
