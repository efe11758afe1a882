#include "game/garage/list/CarSorting.h"
#include "engine/core/text/Culture.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/UniCar.h"
#include "game/data/player/GSPlayer.h"
#include "game/garage/widgets/LevelCircle.h"
#include <algorithm>
#include <cmath>

namespace {

// What a car is sorted by, in this order: higher numbers first, the word by the alphabet.
struct SortKey {
    std::array<double, 2> before{};
    std::string word = "";
    std::array<double, 2> after{};
};

// What is no number would leave the cars without an order.
double Orderly(float value) { return std::isnan(value) ? 0 : value; }

SortKey KeyOf(const Car& car, CarSortTypes type, GameVehicleTag trackTag) {
    const CarData& data = *car.carData;
    double level = data.upgrade_2->current_level, score = Orderly(data.performance.score);
    auto byStat = [&](Car::AttributeStats stat) {
        bool isOnTrack = trackTag != GameVehicleTag::Unknown;
        return SortKey{
            {Orderly(isOnTrack ? car.GetManipulatedStat(stat, trackTag) : car.GetStat(stat)), score}};
    };
    switch (type) {
    case CarSortTypes::TIME:
        return {{double(data.inserted_at)}};
    case CarSortTypes::NAME:
        return {{}, data.unicar()->GetName(), {level, score}};
    case CarSortTypes::PROGRESS: {
        int parts = MVManagers::MyPlayer()->GetPartsForCar(car);
        return {{level, LevelCircle::ShareOf(parts, data.upgrade_2->parts_cost)},
                data.unicar()->Uni_key,
                {score}};
    }
    case CarSortTypes::ACCELERATION:
        return byStat(Car::AttributeStats::ACCELERATION);
    case CarSortTypes::TOPSPEED:
        return byStat(Car::AttributeStats::MAXSPEED);
    case CarSortTypes::HANDLING:
        return byStat(Car::AttributeStats::HANDLING);
    case CarSortTypes::SCORE:
        return {{score, level}};
    }
    return {};
}

bool ComesFirst(const SortKey& a, const SortKey& b) {
    if (a.before != b.before) return a.before > b.before;
    int order = a.word == b.word ? 0 : Culture::Current().Compare(a.word, b.word);
    return order != 0 ? order < 0 : a.after > b.after;
}

}

void SortCars(std::vector<Ptr<Car>>& cars, CarSortTypes type, GameVehicleTag trackTag) {
    using Keyed = std::pair<SortKey, Ptr<Car>>;
    std::vector<Keyed> keyed;
    for (auto& car : cars) keyed.emplace_back(KeyOf(*car, type, trackTag), car);
    std::ranges::stable_sort(keyed, ComesFirst, &Keyed::first);
    std::ranges::transform(keyed, cars.begin(), &Keyed::second);
}
