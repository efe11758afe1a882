#pragma once
#include "engine/scene/assets/Assets.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/TextParser.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/data/player/GSPlayer.h"
#include "game/race_org/list/MVRaceList.h"
#include "tests/game/GameTest.h"

// The gallery of garage widgets, and a player whose cars and parts a test makes up.
class GarageTest : public GameTest {
protected:
    GarageTest() {
        MVManagers::Backend().myPlayer = Make<GSPlayer>();
        MVManagers::MyPlayer()->parts_wallet = Json::MakeObject();
        MVManagers::Settings()->car_settings.enable_nickname = true;
        MVManagers::Settings()->race.use_stats_modifiers = true;
        MVCarHandler::playerCarlist.clear();
        gallery = &Assets::Load<Template>("../../tests/gallery/garage")->Instantiate();
    }
    ~GarageTest() override {
        MVCarHandler::playerCarlist.clear();
        MVRaceList::currentRaceTag = GameVehicleTag::Unknown;
        LocalizationManager::currentDistanceUnit = DistanceUnit::KM;
    }

    static Ptr<Car> AddCar(const std::string& type, int level = 1, int parts = 0, int cost = 10) {
        Ptr<CarData> data = MVCarHandler::GetUnicarCarData(type);
        Car::CompleteBaseCarData(*data);
        data->SetGsID(type + std::to_string(MVCarHandler::playerCarlist.size()));
        data->upgrade_2 = Make<UpgradeLevel>(UpgradeLevel{.current_level = level, .parts_cost = cost});
        MVManagers::MyPlayer()->OverwritePartsForCar(type, parts);
        return MVCarHandler::playerCarlist.emplace_back(Make<Car>(data));
    }
    // On a city track from now on.
    static void Modify(const Car& car, float topSpeed, float acceleration, float handling) {
        MVRaceList::currentRaceTag = GameVehicleTag::City;
        GameVehicleTag tag = CarTag::ParseString(car.carData->unicar()->Primary_tag);
        MVManagers::instance->mvCarhandler->statsModifierList.trackModifiers = {
            {GameVehicleTag::City, {{tag, topSpeed, acceleration, handling}}}};
    }

    template <class T> T& Part(const std::string& path) const {
        Object* found = gallery->Find(path);
        if (!found || !found->Get<T>()) throw Error("the gallery has no such " + path);
        return *found->Get<T>();
    }
    std::string Words(const std::string& path) const { return PlainText(Part<Text>(path).GetText()); }
    float Fill(const std::string& path) const { return Part<Image>(path).Amount(); }
    // The names of its active children.
    std::string ShownIn(const std::string& path) const {
        std::string names;
        for (Object* child : gallery->Find(path)->Children())
            if (child->IsActive()) names += (names.empty() ? "" : " ") + child->name;
        return names;
    }

    Ref<Object> gallery;
};
