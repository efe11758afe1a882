#include "game/garage/catalogue/PlayerCarCatalogue.h"
#include "game/backend/GSPlayer.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/CarRequests.h"
#include "game/shell/MVManagers.h"
#include <algorithm>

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
