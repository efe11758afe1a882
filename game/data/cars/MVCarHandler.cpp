#include "game/data/cars/MVCarHandler.h"
#include "engine/core/text/Culture.h"
#include "engine/render/pictures/Sprite.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/CarAssets.h"
#include "game/data/cars/CarTag.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/races/Track.h"
#include <algorithm>

REGISTER_COMPONENT(MVCarHandler);

void MVCarHandler::AddANewCarToCarList(const Ptr<Car>& car) {
    const std::string& id = car->carData->gsID();
    if (std::ranges::find(newCars, id) == newCars.end()) newCars.push_back(id);
    // A load may have brought it already, as another record.
    auto known = std::ranges::find(playerCarlist, id, [](auto& own) { return own->carData->gsID(); });
    if (known == playerCarlist.end())
        playerCarlist.push_back(car);
    else
        *known = car;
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

// The first entry that fits, else the first one.
template <class List, class Fits> static auto& FirstThat(const List& list, Fits&& fits) {
    auto found = std::ranges::find_if(list, fits);
    return found == list.end() ? list.at(0) : *found;
}

const CarVisuals* MVCarHandler::FindVisuals(const std::string& key) const {
    std::string wanted = Culture::Invariant().ToLower(key);
    auto found = std::ranges::find(carVisuals, wanted, [](auto& visuals) { return visuals->modelKey; });
    return found == carVisuals.end() ? nullptr : found->Get();
}

bool MVCarHandler::Has3DModelRefrence(const std::string& key) const { return FindVisuals(key) != nullptr; }

const AssetLink<Template>& MVCarHandler::Get3DModelRefrence(const std::string& key) const {
    if (auto* visuals = FindVisuals(key)) return visuals->carModelkAdressablePath;
    Log::Failure("Could not find model for " + key);
    return carVisuals.at(0)->carModelkAdressablePath;
}

const AssetLink<Template>& MVCarHandler::Get3DModelRefrence(const BaseCarData& car) const {
    return Get3DModelRefrence(car.unicar()->Get3DModelKey());
}

const AssetLink<Template>& MVCarHandler::GetLamp(CarLightShape shape) const {
    return FirstThat(carLightTemplates, [=](auto& entry) { return entry.lightShape == shape; })
        .carLightTemplate;
}

const AssetPtr<Material>& MVCarHandler::GetLampMaterial(CarLightType type) const {
    return FirstThat(carLightColors, [=](auto& entry) { return entry.lightType == type; }).lightMaterial;
}

const CarTag& MVCarHandler::GetCarTag(GameVehicleTag tag) const {
    return *FirstThat(carTags, [&](auto& carTag) { return carTag->tag == tag; });
}

const CarTag& MVCarHandler::GetCarTag(const std::string& text) const {
    return GetCarTag(CarTag::ParseString(text));
}

const CarTag& MVCarHandler::GetCarTagFromUniKey(const std::string& uni_key) const {
    return GetCarTag(MVManagers::instance->mvUnicarManager->GetUnicarByKey(uni_key)->Primary_tag);
}

const CarSounds& MVCarHandler::GetCarSound(const std::string& key) const {
    return *FirstThat(carSounds, [&](auto& sound) { return sound->key == key; });
}

const AssetPtr<Sprite>& MVCarHandler::GetUnicarNameSprite(const std::string& uni_key) const {
    for (auto& logo : uniCarLogos)
        if (logo->name.substr(logo->name.rfind('/') + 1) == uni_key) return logo;
    Log::Warning("Could not find logo for " + uni_key);
    return uniCarLogos.at(0);
}

const Track& MVCarHandler::GetTrackVisuals(int index) const {
    return *trackVisuals.at(size_t(index) % trackVisuals.size());
}

const Track& MVCarHandler::GetTrackVisuals(const std::string& key) const {
    return *trackVisuals.at(size_t(GetTrackIndex(key)));
}

int MVCarHandler::GetTrackIndex(const std::string& key) const {
    auto found = std::ranges::find(trackVisuals, key, [](auto& track) { return track->trackKey; });
    return found == trackVisuals.end() ? 0 : int(found - trackVisuals.begin());
}

const CarSpecialRace* MVCarHandler::GetSpecialRace(const std::string& key) const {
    auto found = std::ranges::find(specialRaces, key, [](auto& race) { return race->specialKey; });
    return found == specialRaces.end() ? nullptr : found->Get();
}

const AssetPtr<Sprite>& MVCarHandler::GetWorkshopIcon(int level, bool large) const {
    auto& icons = large ? workshopIcons : workshopIconsSmall;
    return icons.at(size_t(std::clamp(level, 1, 99) - 1) % icons.size());
}

std::string MVCarHandler::GetRarenessName(int rareness, bool colored) const {
    int index = std::clamp(rareness, 0, int(rarenessNames.size()) - 1);
    std::string name = Localized(rarenessNames.at(size_t(index)));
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

std::string MVCarHandler::ExplainWorkshopLevel(int level) {
    std::string hall = "<sprite=9><space=-1em>" + Localized("hall") + " " + GetWorkshopLevelString(level);
    return FillText(Localized("unlock_workshop"), hall);
}
