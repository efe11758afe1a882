#pragma once
#include "engine/scene/assets/Assets.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/decals/DecalHandler.h"
#include "tests/game/HubTest.h"

// A hub with all that cars are shown with.
class CarsTest : public HubTest {
protected:
    CarsTest() {
        Object& cars = Assets::Load<Template>("shell/cars")->Instantiate();
        Hub().mvCarhandler = cars.Get<MVCarHandler>();
        Hub().mvPlayerinventory = cars.Get<MVPlayerInventory>();
        Hub().decalHandler = cars.Get<DecalHandler>();
        Hub().colorHandler = Assets::Load<Template>("shell/colors")->Instantiate().Get<ColorHandler>();
    }

    Car3DModel& Spawn(const std::string& model = "pebble") {
        return *Assets::Load<Template>("cars/" + model)->Instantiate().Get<Car3DModel>();
    }
    static CarData Record(std::vector<std::string> accessories = {}, const std::string& color = "E5343F") {
        CarData record;
        record.color = color;
        record.accessories = std::move(accessories);
        return record;
    }
};
