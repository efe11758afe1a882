#include "game/data/MVCarHandler.h"
#include "engine/core/Culture.h"
#include "game/data/CarTag.h"
#include "game/data/MVUnicarManager.h"
#include "game/garage/MVCarlist.h"
#include "game/shell/LocalizationManager.h"
#include "game/shell/MVDebug.h"
#include "game/shell/MVManagers.h"
#include "game/visuals/ColorHandler.h"
#include <algorithm>

REGISTER_COMPONENT(MVCarHandler);

void MVCarHandler::AddANewCarToCarList(const Ptr<Car>& car) {
    const std::string& id = car->carData->gsID();
    if (std::ranges::find(MVCarlist::newCars, id) == MVCarlist::newCars.end())
        MVCarlist::newCars.push_back(id);
    if (std::ranges::find(playerCarlist, car) != playerCarlist.end()) return;
    playerCarlist.push_back(car);
    SetUpDictionary();
}

void MVCarHandler::SetUpDictionary() {
    playerCarDictionary.clear();
    for (auto& car : playerCarlist)
        if (!playerCarDictionary.emplace(car->carData->gsID(), car).second)
            MVDebug::Log("Adding car twice " + car->carData->gsID(), MVLogType::ERROR, true);
}

void MVCarHandler::SetFavoriteCars() {
    auto favourites = playerCarlist;
    std::erase_if(favourites, [](const Ptr<Car>& car) { return !car->IsFav(); });
    std::ranges::stable_sort(favourites, {}, [](const Ptr<Car>& car) { return *car->carData->favTime; });
    favoriteCars.clear();
    for (auto& car : favourites) favoriteCars.push_back(car->carData->gsID());
}

Ptr<Car> MVCarHandler::GetCar(const std::string& carID) {
    if (auto found = playerCarDictionary.find(carID); found != playerCarDictionary.end())
        return found->second;
    Log::Failure("Could not find carID " + carID);
    return playerCarlist.empty() ? nullptr : playerCarlist.front();
}

int MVCarHandler::GetCarListCount() {
    return int(std::ranges::count_if(playerCarlist, [](const Ptr<Car>& car) {
        return !car->IsScrapped() && !car->carData->free_in_garage;
    }));
}

int MVCarHandler::GetCarListIncludingFreeCount() {
    return int(std::ranges::count_if(playerCarlist, [](const Ptr<Car>& car) { return !car->IsScrapped(); }));
}

Ptr<CarData> MVCarHandler::GetUnicarCarData(const std::string& uni_key) {
    auto data = Make<CarData>();
    data->OverriddenUnicar = MVManagers::instance->mvUnicarManager->GetUnicarByKey(uni_key);
    data->custom_plate = data->OverriddenUnicar->GetName();
    data->color = UniCar::GetUnicarColor(data->OverriddenUnicar->listIndex).ToHex();
    data->SetGsID(data->OverriddenUnicar->Uni_key);
    return data;
}

bool MVCarHandler::Has3DModelRefrence(const std::string&) const { return false; }

const CarTag& MVCarHandler::GetCarTag(GameVehicleTag tag) const {
    for (auto& carTag : carTags)
        if (carTag->tag == tag) return *carTag;
    return *carTags.at(0);
}

const CarTag& MVCarHandler::GetCarTag(const std::string& text) const {
    return GetCarTag(CarTag::ParseString(text));
}

const CarTag& MVCarHandler::GetCarTagFromUniKey(const std::string& uni_key) const {
    return GetCarTag(MVManagers::instance->mvUnicarManager->GetUnicarByKey(uni_key)->Primary_tag);
}

std::string MVCarHandler::GetRarenessName(int rareness, bool colored) const {
    int index = std::clamp(rareness, 0, int(rarenessNames.size()) - 1);
    std::string name = LocalizationManager::GetLozalizedString(rarenessNames.at(size_t(index)));
    if (!colored) return name;
    return ColorHandler::ColoredTooltip(MVManagers::instance->colorHandler->GetRarityColor(index),
                                        Culture::Current().ToUpper(name));
}

std::string MVCarHandler::GetCarRarenessString(const UniCar& unicar) const {
    return GetRarenessName(unicar.Rarity - 1, false);
}

// Workshop levels follow other pictures in the sheet for texts.
std::string MVCarHandler::GetWorkshopLevelString(int level) {
    return "<sprite=" + std::to_string(level + 31) + ">";
}
