#include "game/data/cars/PlayerCarCatalogue.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/CarRequests.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/core/MVManagers.h"
#include "game/data/collections/MVDriverProgressionManager.h"
#include "game/data/player/GSPlayer.h"
#include <algorithm>

static constexpr int WorkshopLevels = 10;

void PlayerCarCatalogue::UpdateCar(const CarCataLogueCar& car) {
    auto known = std::ranges::find(data, car.uni_key, &CarCataLogueCar::uni_key);
    if (known == data.end())
        data.push_back(car);
    else
        *known = car;
}

int PlayerCarCatalogue::GetAmountOfOwned() const {
    return int(std::ranges::count(data, true, &CarCataLogueCar::owned));
}

std::optional<CarCataLogueCar> PlayerCarCatalogue::GetCatalougeCar(const std::string& uni_key) const {
    auto known = std::ranges::find(data, uni_key, &CarCataLogueCar::uni_key);
    return known != data.end() && known->owned ? std::optional(*known) : std::nullopt;
}

CarCatalougeStatus PlayerCarCatalogue::GetCatalougeStatusOfCar(const std::string& uni_key) const {
    if (GetCatalougeCar(uni_key)) return CarCatalougeStatus::OWNED;
    auto player = MVManagers::MyPlayer();
    bool hasParts = player && player->setFromGamesparks && player->GetPartsForCar(uni_key) > 0;
    return hasParts ? CarCatalougeStatus::SEEN : CarCatalougeStatus::UNKNOWN;
}

void PlayerCarCatalogue::SawACar(const std::string& key) const {
    if (GetCatalougeStatusOfCar(key) == CarCatalougeStatus::UNKNOWN)
        MVManagers::Backend().cars->SetSawCarCatalogue(key);
}

int PlayerCarCatalogue::HighestWorkshopLevelScanned() const {
    const MVDriverProgressionManager& levels = *MVManagers::instance->mvDriverProgressionManager;
    auto hasAllOf = [&](int level) {
        return levels.WorkshopLevelDictionary().contains(level) &&
               std::ranges::all_of(levels.GetUnicarsInWorkshopLevel(level), [this](const std::string& key) {
                   return GetCatalougeCar(key).has_value();
               });
    };
    int level = 0;
    while (level < WorkshopLevels && hasAllOf(level + 1)) ++level;
    return level;
}

void PlayerCarCatalogue::SetHighestWorkshopAchievement() const {
    MVManagers::Backend().progression->FrontEndAchievementSetValue(
        AchievementCategory::WorkshopLevelAllVehiclesScanned, HighestWorkshopLevelScanned());
}
