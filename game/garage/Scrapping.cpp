#include "game/garage/Scrapping.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/CarRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/cars/Car.h"
#include "game/ui/message/RequestProblem.h"
#include "game/ui/resources/RessourceFlights.h"
#include <algorithm>

static Ptr<Car> CarToScrap(const std::string& carID) {
    Ptr<Car> car = Car::GetCarFromID(carID);
    return car && !car->IsScrapped() ? car : nullptr;
}

void Scrapping::Ask(const std::string& carID, std::function<void()> onYes) {
    if (!MVManagers::Backend().IsConnectedOrTell()) return;
    if (Ptr<Car> car = CarToScrap(carID)) Car::AskScrapCar(car, std::move(onYes), {});
}

Ptr<Car> Scrapping::Scrap(const std::string& carID, Object* from) {
    Ptr<Car> car = CarToScrap(carID);
    if (!car) return nullptr;
    Log::Plain("Scrap now. " + std::to_string(Clock::RealSeconds()));
    car->carData->is_scraped = 1;
    const UpgradeLevel& level = *car->carData->upgrade_2;
    RessourceFlights::Flight flight;
    flight.from = from;
    flight.delayMin = 0.2f;
    flight.delayMax = 0.6f;
    for (auto [type, amount] : {std::pair(RessourcesIcons::PARTS, std::clamp(level.parts_on_scrap, 0, 20)),
                                std::pair(RessourcesIcons::TOOLS, level.tools_on_scrap)}) {
        flight.type = type;
        flight.amount = amount;
        MVResources::instance->flights->Spawn3DRessource(flight);
    }
    MVResources::AddToolsToPlayer(level.tools_on_scrap, 0.4f);
    MVManagers::Backend().cars->ScrapCar(car, RequestProblem::TellBriefly);
    MVSoundManager::Play(&MVSoundManager::ss_CarScrap);
    return car;
}
