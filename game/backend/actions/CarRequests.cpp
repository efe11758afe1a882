#include "game/backend/actions/CarRequests.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/core/MVManagers.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVPlayerInventory.h"
#include <algorithm>

using Analysis = MVGameSparksAnalysis;

static std::string IdOf(const Ptr<Car>& car) { return car && car->carData ? car->carData->gsID() : ""; }

static MVPlayerInventory& Inventory() { return *MVManagers::instance->mvPlayerinventory; }

static void SaveCarCatalogue(const Json& data) {
    if (auto catalogue = Records::FromJson<PlayerCarCatalogue>(data))
        MVCarHandler::playerCarCatalogue = std::move(*catalogue);
}

// The asker's, and the listed one if the cars were loaded anew since it asked.
static std::vector<Ptr<Car>> RecordsOf(const Ptr<Car>& car) {
    Ptr<Car> listed = Car::GetCarFromID(car->carData->gsID());
    if (!listed || listed == car) return {car};
    return {car, listed};
}

static void TakeCarList(const Json& data) {
    MVCarHandler::playerCarlist.clear();
    for (const Json& car : data["data"].Items())
        if (auto record = Car::GetCarFromGSData(car)) MVCarHandler::playerCarlist.push_back(record);
    MVCarHandler::SetFavoriteCars();
    MVCarHandler::SetUpDictionary();
    SaveCarCatalogue(data["catalogue"]);
    MVCarHandler::playerCarCatalogue.SetHighestWorkshopAchievement();
}

void CarRequests::GetCarList(Callback<> onComplete, Callback<> onError) {
    LoadCars(onComplete, onError, false);
}

// An answer that can't be read leaves the cars that are known.
void CarRequests::GetCarListForSure(Callback<> onComplete) { LoadCars(onComplete, onComplete, true); }

void CarRequests::LoadCars(const Callback<>& onComplete, const Callback<>& onError, bool isForSure) {
    backend.Send({.request = BackendEvents::get_cars(),
                  .operation = "GetCarList",
                  .onSuccess =
                      [=, this](auto& answer) {
                          if (!answer.ScriptData()["data"].IsList()) { // which is not an empty garage
                              onError();
                              return;
                          }
                          TakeCarList(answer.ScriptData());
                          onCarsLoaded.Raise();
                          onComplete();
                      },
                  .onError = [=](auto&) { onError(); },
                  .kind = isForSure ? BackendCall::Sure : BackendCall::Patient});
}

void CarRequests::GetCarCatalogue(Callback<> onComplete) {
    backend.Send({.request = BackendEvents::get_car_catalogue(),
                  .operation = "GetCarCatalogue",
                  .onSuccess = [=](auto& answer) {
                      SaveCarCatalogue(answer.ScriptData());
                      onComplete();
                  }});
}

void CarRequests::SetSawCarCatalogue(const std::string& uni_key) {
    backend.Send({.request = BackendEvents::player_saw_car(uni_key),
                  .operation = "SetSawCarCatalogue",
                  .onSuccess = [this](auto& answer) {
                      if (MVCarHandler::playerCarCatalogue.data.empty()) return GetCarCatalogue();
                      auto car = Records::FromJson<CarCataLogueCar>(answer.ScriptData()["data"]);
                      if (car && answer.ScriptData()["wasNew"].Bool() == true)
                          MVCarHandler::playerCarCatalogue.UpdateCar(*car);
                  }});
}

void CarRequests::SetFavCar(const Ptr<Car>& favCar, bool set, Callback<> onComplete, OnFailed onError) {
    std::string id = IdOf(favCar);
    if (id.empty()) return;
    backend.Send({.request = BackendEvents::set_car_favorite(id, set),
                  .operation = "SetFavCar",
                  .onSuccess =
                      [=](auto&) {
                          auto& favourites = MVCarHandler::favoriteCars;
                          if (!set)
                              std::erase(favourites, id);
                          else if (std::ranges::find(favourites, id) == favourites.end())
                              favourites.push_back(id);
                          onComplete();
                      },
                  .onError = onError,
                  .errorLog = MVLogType::LOG,
                  .kind = BackendCall::Wish,
                  .sets = "favourite " + id});
}

void CarRequests::SetCarNickname(const Ptr<Car>& car, const std::string& nickname, Callback<> onComplete,
                                 OnFailed onError) {
    std::string id = IdOf(car);
    if (id.empty()) return;
    auto setTo = [car](const std::string& name) {
        for (auto& record : RecordsOf(car)) record->carData->nickname = name;
    };
    auto onRefused = [=, former = car->carData->nickname](const BackendAnswer& answer) {
        setTo(former);
        onError(answer);
    };
    setTo(nickname);
    backend.Send({.request = BackendEvents::set_car_nickname(id, nickname),
                  .operation = "SetCarNickname",
                  .onSuccess =
                      [=](auto&) {
                          setTo(nickname); // the cars may have been loaded anew
                          Analysis::CarNicknameCustomize();
                          onComplete();
                      },
                  .onError = onRefused,
                  .kind = BackendCall::Wish,
                  .sets = "nickname " + id});
}

void CarRequests::SetCarPlate(const Ptr<Car>& car, const std::string& plate,
                              Callback<const std::string&> onComplete, OnFailed onError) {
    std::string id = IdOf(car);
    if (id.empty()) return;
    backend.Send({.request = BackendEvents::set_car_plate(id, plate),
                  .operation = "SetCarPlate",
                  .onSuccess =
                      [=](auto&) {
                          for (auto& record : RecordsOf(car)) record->carData->custom_plate = plate;
                          Inventory().RemoveFromPlayerInventory("plate_custom");
                          Analysis::CarPlateCustomize();
                          onComplete(id);
                      },
                  .onError = onError,
                  .kind = BackendCall::Wish,
                  .sets = "plate " + id});
}

void CarRequests::RemoveAccessoryFromCar(const Ptr<Car>& car, const std::string& removeKey,
                                         const std::string& addKey, Callback<const std::string&> OnComplete,
                                         OnFailed onError) {
    std::string id = IdOf(car);
    if (id.empty()) return;
    backend.Send({.request = BackendEvents::remove_accessory_from_car(id, removeKey),
                  .operation = "RemoveAccessoryFromCar",
                  .onSuccess =
                      [=, this](auto& answer) {
                          Analysis::CarRemoveAccessory(id, removeKey, addKey);
                          // Paint is used up.
                          if (removeKey.find("color_") == std::string::npos)
                              Inventory().AddToPlayerInventory(removeKey);
                          std::string changed = UpdateAccessoryOnCar(answer.ScriptData()["data"]);
                          if (addKey.empty())
                              OnComplete(changed);
                          else
                              AddAccessoryToCar(car, addKey, OnComplete, onError);
                      },
                  .onError = onError,
                  .kind = BackendCall::Wish,
                  .sets = "accessories " + id});
}

void CarRequests::AddAccessoryToCar(const Ptr<Car>& car, const std::string& addKey,
                                    Callback<const std::string&> OnComplete, OnFailed onError) {
    std::string id = IdOf(car);
    if (id.empty()) return;
    backend.Send({.request = BackendEvents::add_accessory_to_car(id, addKey),
                  .operation = "AddAccessoryToCar",
                  .onSuccess =
                      [=](auto& answer) {
                          std::string changed = UpdateAccessoryOnCar(answer.ScriptData()["data"]);
                          Analysis::CarAddedAccessory(id, addKey);
                          Inventory().RemoveFromPlayerInventory(addKey);
                          OnComplete(changed);
                      },
                  .onError = onError,
                  .kind = BackendCall::Wish,
                  .sets = "accessories " + id});
}

std::string CarRequests::UpdateAccessoryOnCar(const Json& data) {
    auto changed = Records::FromJson<CarData>(data);
    auto car = changed ? Car::GetCarFromID(changed->gsID()) : nullptr;
    if (!car) return "";
    car->carData->accessories = changed->accessories;
    car->carData->custom_plate = changed->custom_plate;
    car->carData->iteration = changed->iteration;
    car->carData->cooldown = changed->cooldown;
    return changed->gsID();
}

void CarRequests::BuyGarageSlots(int amount, Callback<> onDone, Callback<> onPlayerUpdateDone,
                                 OnFailed onError) {
    auto onSuccess = [=, this](const BackendAnswer& answer) {
        int price =
            answer.ScriptData()["greensPrice"].Int().value_or(backend.settings->monetization.workshop_slot);
        GSPlayer& player = *backend.myPlayer;
        player.greens -= price;
        Analysis::PlayerCreditCurrency(Analysis::PARKINGSPOTS, amount, player.slots + amount, "buy_slots");
        Analysis::PlayerDebitCurrency(Analysis::GREENS, price, player.greens, "buy_slots");
        onDone();
        backend.playerLoad->UpdatePlayerDetails(onPlayerUpdateDone);
    };
    auto onRefused = [=, this](const BackendAnswer& answer) {
        onError(answer);
        backend.playerLoad->UpdatePlayerDetails(onPlayerUpdateDone);
    };
    backend.Send({.request = BackendEvents::buy_slots(amount),
                  .operation = "BuyGarageSlots",
                  .onThrottled = [this] { backend.playerLoad->UpdatePlayerDetails(); },
                  .onSuccess = onSuccess,
                  .onError = onRefused,
                  .kind = BackendCall::Wish});
}

void CarRequests::RemoveCooldownOnCar(const Ptr<Car>& car, Callback<> onRemove, OnFailed onError) {
    std::string id = IdOf(car);
    if (id.empty()) return;
    auto onSuccess = [=, this](const BackendAnswer& answer) {
        float minutes = car->GetCooldownMinutes();
        for (auto& record : RecordsOf(car)) record->carData->cooldown = 0;
        int price = answer.ScriptData()["greensPrice"].Int().value_or(20);
        int& greens = backend.myPlayer->greens;
        greens -= price;
        Analysis::PlayerDebitCurrency(Analysis::GREENS, price, greens, "remove_cooldown");
        Analysis::CarRemoveCooldownGreens(id, minutes);
        onRemove();
        backend.playerLoad->UpdatePlayerDetails();
    };
    auto onRefused = [=, this](const BackendAnswer& answer) {
        onError(answer);
        backend.playerLoad->UpdatePlayerDetails();
    };
    backend.Send({.request = BackendEvents::remove_car_cooldown(id),
                  .operation = "RemoveCooldownOnCar",
                  .onThrottled = [this] { backend.playerLoad->UpdatePlayerDetails(); },
                  .onSuccess = onSuccess,
                  .onError = onRefused,
                  .kind = BackendCall::Wish});
}

void CarRequests::OnUpgraded(const Ptr<Car>& car, const Stats& addStats, const Json& next) const {
    const GSPlayer& player = *backend.myPlayer;
    const CarData& data = *car->carData;
    const std::string& key = data.unicar()->Uni_key;
    int tools = data.upgrade_2->tools_cost, parts = data.upgrade_2->parts_cost;
    Analysis::PlayerDebitCurrency(Analysis::TOOLS, tools, player.tools - tools, "upgrade_car");
    Analysis::PlayerDebitParts(key, parts, player.GetPartsForCar(key) - parts, "upgrade");
    backend.myPlayer->tools -= tools;
    for (auto& record : RecordsOf(car)) {
        record->LevelUp(addStats);
        if (auto level = Records::FromJson<UpgradeLevel>(next["upgrade_2"]))
            record->carData->upgrade_2 = level;
        if (auto cooldown = next["cooldown"].Int64()) record->carData->cooldown = cooldown;
    }
    Analysis::CarUpgraded(key, data.upgrade_2->current_level);
}

void CarRequests::UpgradeCar(const Ptr<Car>& car, const Stats& addStats, Callback<> onComplete,
                             OnFailed onError) {
    std::string id = IdOf(car);
    if (id.empty()) return;
    auto onSuccess = [=, this](const BackendAnswer& answer) {
        OnUpgraded(car, addStats, answer.ScriptData()["data"]);
        backend.playerLoad->UpdateWithCars(onComplete); // for its new rank
    };
    backend.Send({.request = BackendEvents::upgrade_car_2(id, {{"HANDLING", addStats.HANDLING},
                                                               {"TOP_SPEED", addStats.TOP_SPEED},
                                                               {"ACCELERATION", addStats.ACCELERATION}}),
                  .operation = "UpgradeCar",
                  .onSuccess = onSuccess,
                  .onError =
                      [=, this](auto& answer) {
                          onError(answer);
                          backend.playerLoad->UpdateWithCars();
                      },
                  .errorLog = MVLogType::LOG,
                  .kind = BackendCall::Wish});
}

void CarRequests::ScrapCar(const Ptr<Car>& car, OnFailed onError) {
    std::string id = IdOf(car);
    if (id.empty()) return;
    std::erase(MVCarHandler::newCars, id);
    std::erase(MVCarHandler::favoriteCars, id);
    auto onSuccess = [=, this](const BackendAnswer&) {
        for (auto& record : RecordsOf(car)) {
            record->carData->is_scraped = 1;
            if (record->carData->free_in_garage) backend.playerLoad->FallBehind(); // another car is free now
        }
        backend.playerLoad->UpdatePlayerDetails(); // it brings back what was mounted
        if (auto& stats = backend.myPlayerStats) ++stats->cars_scraped;
        Analysis::CarScrapped(car->carData->unicar()->Uni_key);
    };
    // The screens have marked it as scrapped already. It may be true, if only the answers were lost.
    auto onRefused = [=, this](const BackendAnswer& answer) {
        onError(answer);
        backend.myPlayerStats = nullptr;
        backend.playerLoad->UpdateWithCars();
    };
    backend.Send({.request = BackendEvents::scrap_car_2(id),
                  .operation = "ScrapCar",
                  .onThrottled = [this] { backend.playerLoad->UpdatePlayerDetails(); },
                  .onSuccess = onSuccess,
                  .onError = onRefused,
                  .kind = BackendCall::Wish});
}
