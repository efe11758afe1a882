#include "game/data/cars/Car.h"
#include "engine/core/math/Random.h"
#include "engine/core/text/Culture.h"
#include "engine/files/Records.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/data/collections/MVVehiclePerformanceSettingsManager.h"
#include "game/data/player/GSPlayer.h"
#include <algorithm>

using Scaling = MetadataCollectionSettingsVehiclePerformanceStatScaling;

static const Scaling& StatScaling() {
    return MVManagers::instance->mvVehiclePerformanceSettingsManager->VehiclePerformanceSettings()
        .StatScaling;
}

Ptr<Car> Car::GetCarFromGSData(const Json& data) {
    auto record = Records::FromJson<CarData>(data);
    return record ? Make<Car>(record) : nullptr;
}

Ptr<Car> Car::GetCarFromBaseCarData(const BaseCarData& source) {
    auto data = Make<CarData>();
    static_cast<BaseCarData&>(*data) = source;
    data->OverriddenUnicar = nullptr;
    return Make<Car>(data);
}

void Car::CompleteBaseCarData(BaseCarData& record) {
    auto unicar = record.unicar();
    if (record.custom_plate.empty()) record.custom_plate = unicar->GetName();
    if (record.color.empty()) record.color = UniCar::GetUnicarColor(unicar->listIndex).ToHex();
    if (record.MaxSpeed.value_or(-1) == -1) record.MaxSpeed = unicar->GetSpeed();
    if (record.Acceleration.value_or(-1) == -1) record.Acceleration = unicar->GetAcceleration();
    if (!record.stats) record.stats = Make<Stats>();
    if (!record.upgrade_2 || record.upgrade_2->current_level == 0) {
        record.upgrade_2 = Make<UpgradeLevel>();
        record.upgrade_2->current_level = 1;
    }
    // Its thumbnail lies on disk under this id and outlives the run.
    record.SetGsID("specefic" + unicar->Model_key + std::to_string(Random::Range(0, 1 << 30)));
}

std::string Car::GenerateInformationString(const Car& car) {
    const CarData& data = *car.carData;
    std::string text;
    auto add = [&](const char* key, const auto&... values) {
        text += FillText(Localized(key), values...) + "\n";
    };
    if (data.EngineSize > 0) add("engine_displacement", *data.EngineSize);
    if (data.Weight > 0) add("weight", *data.Weight);
    if (Culture::Invariant().ToLower(data.EnginePoweredBy).find("electricity") != std::string::npos) {
        add("electric_car");
    } else {
        if (!data.EnginePoweredBy.empty()) add("fuel_type", data.EnginePoweredBy);
        if (auto reach = data.EngineFuelConsumption; reach > 0)
            text +=
                FillText(Localized("fuel_consumption"), Culture::Current().Format(*reach, "0.##")) + " \n";
    }
    if (data.EngineCylinders > 0) add("cylinders", *data.EngineCylinders);
    if (MVManagers::Settings()->scanner_slots.show_what_car_was && !data.Brand.empty())
        add("was_a", data.Brand, data.Model);
    return text;
}

Ptr<Car> Car::GetCarFromID(const std::string& carID) {
    for (auto& car : MVCarHandler::playerCarlist)
        if (car->carData->gsID() == carID) return car;
    return nullptr;
}

Ptr<Car> Car::GetCarOfType(const std::string& uni_key, bool mustNeedParts) {
    Ptr<Car> best;
    auto value = [](const Car& car) {
        return std::tuple(car.IsFav(), car.carData->upgrade_2->current_level,
                          car.carData->accessories.size());
    };
    for (auto& car : MVCarHandler::playerCarlist) {
        if (car->IsScrapped() || car->carData->unicar()->Uni_key != uni_key) continue;
        if (mustNeedParts && car->CanUpgradeUp() == UpgradeIssue::MAXLEVEL) continue;
        if (!best || value(*car) > value(*best)) best = car;
    }
    return best;
}

std::vector<Ptr<Car>> Car::GetSimilarCars(const Ptr<Car>& car, size_t amount) {
    auto pool = MVCarHandler::playerCarlist;
    std::erase_if(pool, [&](const Ptr<Car>& other) { // by id: it may have been loaded anew
        return other->carData->gsID() == car->carData->gsID() || other->IsScrapped();
    });
    auto unicar = car->carData->unicar();
    auto& tags = unicar->Secondary_tags;
    auto has = [](const UniCar& other, const std::string& tag) {
        return std::ranges::find(other.Secondary_tags, tag) != other.Secondary_tags.end();
    };
    // From the most alike to the least.
    const std::function<bool(const UniCar&)> tests[] = {
        [&](const UniCar& other) { return other.Uni_key == unicar->Uni_key; },
        [&](const UniCar& other) { return tags.size() > 1 && has(other, tags[0]) && has(other, tags[1]); },
        [&](const UniCar& other) {
            return !tags.empty() && other.Secondary_tags.size() > 1 && has(other, tags[0]);
        },
        [&](const UniCar& other) { return tags.size() > 1 && has(other, tags[1]); },
        [&](const UniCar& other) { return other.Primary_tag == unicar->Primary_tag; },
    };
    std::vector<Ptr<Car>> similar;
    for (auto& test : tests) {
        for (size_t i = 0; i < pool.size();) {
            if (!test(*pool[i]->carData->unicar())) {
                ++i;
                continue;
            }
            similar.push_back(pool[i]);
            pool.erase(pool.begin() + std::ptrdiff_t(i));
            if (similar.size() >= amount) return similar;
        }
    }
    return similar;
}

void Car::SetFav(bool isFavourite) {
    if (isFavourite)
        carData->favTime = 0;
    else
        carData->favTime.reset();
}

float Car::ScaleStatByLevel(float stat, const Scaling::Entries& scaling, int points) {
    for (; points > 0; --points) {
        auto entry =
            std::ranges::find_if(scaling, [&](auto& candidate) { return float(candidate.Stat) >= stat; });
        if (entry == scaling.end()) break;
        stat += float(entry->Value);
    }
    return stat;
}

float Car::GetSpeed(float maxSpeed, int points) {
    return ScaleStatByLevel(maxSpeed, StatScaling().TopSpeedScaling, points);
}
float Car::GetAcceleration(float acceleration, int points) {
    return ScaleStatByLevel(acceleration, StatScaling().AccelerationScaling, points);
}
float Car::GetHandling(float handling, int points) {
    return ScaleStatByLevel(handling, StatScaling().HandlingScaling, points) / maxHandling * 100;
}

float Car::GetSpeed() const {
    return GetSpeed(float(carData->MaxSpeed.value_or(-1)), carData->stats->TOP_SPEED);
}
float Car::GetAcceleration() const {
    return GetAcceleration(carData->Acceleration.value_or(-1), carData->stats->ACCELERATION);
}
float Car::GetHandling() const { return GetHandling(carData->Handling(), carData->stats->HANDLING); }
float Car::GetBaseHandling() const { return carData->Handling() / maxHandling * 100; }

float Car::GetStat(AttributeStats stat) const {
    switch (stat) {
    case AttributeStats::HANDLING:
        return GetHandling();
    case AttributeStats::ACCELERATION:
        return GetAcceleration();
    case AttributeStats::MAXSPEED:
        return GetSpeed();
    }
    return 0;
}

float Car::GetStatModifier(AttributeStats stat, GameVehicleTag trackTag) const {
    GameVehicleTag carTag = CarTag::ParseString(carData->unicar()->Primary_tag);
    return MVManagers::instance->mvCarhandler->statsModifierList.GetStatModifier(trackTag, carTag, stat);
}

float Car::GetManipulatedStat(AttributeStats stat, GameVehicleTag trackTag) const {
    return GetStat(stat) * GetStatModifier(stat, trackTag);
}

Car::UpgradeIssue Car::CanUpgradeUp() const {
    if (carData->upgrade_2->current_level >= MVManagers::Settings()->car_settings.max_car_level)
        return UpgradeIssue::MAXLEVEL;
    if (!HasEnoughParts()) return UpgradeIssue::PARTS;
    return HasEnoughTools() ? UpgradeIssue::NONE : UpgradeIssue::TOOLS;
}

bool Car::HasEnoughParts() const {
    return MVManagers::MyPlayer()->GetPartsForCar(*carData) >= carData->upgrade_2->parts_cost;
}
bool Car::HasEnoughTools() const { return MVManagers::MyPlayer()->tools >= carData->upgrade_2->tools_cost; }

void Car::LevelUp(const Stats& delta) {
    ++carData->upgrade_2->current_level;
    carData->stats->HANDLING += delta.HANDLING;
    carData->stats->TOP_SPEED += delta.TOP_SPEED;
    carData->stats->ACCELERATION += delta.ACCELERATION;
}

TimeSpan Car::CooldownLeft() const {
    if (carData->CooldownValue() == 0) return {};
    return DateTime::FromEpoch(carData->CooldownValue()) - MVManagers::Backend().GetCurrentTime();
}

bool Car::IsOnCooldown() const { return CooldownLeft() > TimeSpan(); }
int Car::CooldownPrice() const {
    return std::max(MVManagers::Settings()->monetization.GetPriceForMinutesEpoc(carData->CooldownValue()), 0);
}
void Car::StartCooldown() {
    auto rest = TimeSpan::FromMinutes(MVManagers::Settings()->car_settings.car_cooldown_minutes);
    carData->cooldown = (MVManagers::Backend().GetCurrentTime() + rest).ToEpoch();
}
float Car::GetCooldownMinutes() const {
    return std::clamp(float(CooldownLeft().TotalMinutes()), 0.0f, 9999.0f);
}
bool Car::IsCoondownHigherThanMax() const {
    return CooldownLeft().TotalMinutes() > MVManagers::Settings()->monetization.remove_cooldown_max_minutes;
}
