#include "engine/render/effects/Particles.h"
#include "engine/render/pictures/Sprite.h"
#include "engine/ui/text/Text3D.h"
#include "game/core/settings/MVLocalSettings.h"
#include "game/data/cars/CarAssets.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/UniCar.h"
#include "game/data/colors/ColorExtension.h"
#include "game/data/races/Track.h"
#include "game/visuals/cars/CarSpawner.h"
#include "game/visuals/cars/motion/RandomCarMovement.h"
#include "game/visuals/cars/motion/RotateByAmount2.h"
#include "tests/game/visuals/CarsTest.h"
#include <set>

class SpawnCarTest : public CarsTest {
protected:
    Car3DModel& Arrived(const std::string& type, bool usePlayerCars = false) {
        Ref<Car3DModel> arrived;
        CarSpawner::SpawnCarModel(type, Object::Create("place"), usePlayerCars,
                                  [&](Car3DModel& car) { arrived = &car; });
        EXPECT_FALSE(arrived) << "it never comes inside the call";
        Frames(1);
        return *arrived;
    }
};

TEST_F(SpawnCarTest, ShowsThePlayersBestCarOrAMadeUpOne) {
    AddCar("own", "pebble")->carData->custom_plate = "MINE";
    EXPECT_EQ(Arrived("pebble", true).plates[0]->GetText(), "MINE");
    EXPECT_EQ(Arrived("pebble").plates[0]->GetText(), "Pebble");
    EXPECT_EQ(Arrived("shilver", true).plates[0]->GetText(), "Shilver");
}

TEST_F(SpawnCarTest, LargeCarsAreShownSmaller) {
    MVLocalSettings::disableShadows = true;
    Car3DModel& small = Arrived("pebble");
    Ref<Car3DModel> large;
    AssetLink<Template> model("../../tests/game/visuals/large_car");
    CarSpawner::SpawnCarModel(model, Object::Create("place"), [&](Car3DModel& car) { large = &car; });
    Frames(1);
    EXPECT_FLOAT_EQ(small.GetTransform().LocalScale().x, 0.01f);
    EXPECT_FLOAT_EQ(large->GetTransform().LocalScale().x, 0.008f);
    EXPECT_FLOAT_EQ(large->GetTransform().LocalPosition().y, 0.1f);
    Object* shadow = small.object->Find("Shadow");
    ASSERT_TRUE(shadow) << "without shadows of the sun it stands on a blot";
    EXPECT_NEAR(shadow->transform.Position().y, 0, 0.001f);
}

TEST_F(SpawnCarTest, StandingCarsLookAsIfTheyDrove) {
    Car3DModel& car = Arrived("pebble");
    CarSpawner::AddSmokeWheelsRandomMovement(car, Color(1, 0.5f, 0));
    Frames(30);
    EXPECT_TRUE(car.Get<RandomCarMovement>());
    EXPECT_TRUE(car.carWheels[3]->Get<RotateByAmount2>());
    ASSERT_EQ(car.wheelParticles.size(), 4u);
    const Material& smoke = *car.wheelParticles[3]->SharedMaterials()[0];
    EXPECT_EQ(smoke.GetColor(), Color(1, 0.5f, 0));
    EXPECT_NEAR(ColorExtension::GetV(smoke.GetColor("_ColorDark")), 0.9f, 0.01f);
}

TEST_F(SpawnCarTest, FindsModelsInAnyLetterCaseOrTakesTheFirst) {
    ExpectError("no such car");
    auto& handler = *Hub().mvCarhandler;
    EXPECT_EQ(handler.Get3DModelRefrence("Blazewell").name, "cars/blazewell");
    EXPECT_EQ(handler.Get3DModelRefrence("no such car").name, "cars/pebble");
    EXPECT_EQ(handler.GetWorkshopIcon(12, true)->name, "icons/item/workshop_2");
    EXPECT_EQ(handler.GetUnicarNameSprite("gramps")->name, "icons/logo/gramps");
}

TEST_F(SpawnCarTest, AModelThatCannotBeLoadedIsToldOf) {
    ExpectError("cars/boat");
    int failures = 0;
    CarSpawner::SpawnCarModel(
        AssetLink<Template>{"cars/boat"}, Object::Create("place"), [](Car3DModel&) { ADD_FAILURE(); },
        [&] { ++failures; });
    Frames(2);
    EXPECT_EQ(failures, 1);
}

// The first of two entries with one key would win without a word, and an empty list fail at its first use.
TEST_F(SpawnCarTest, NoListOfTheCarHandlerIsEmptyOrHasAKeyTwice) {
    auto check = [](const char* name, const auto& list, auto keyOf) {
        std::set<decltype(keyOf(list[0]))> keys;
        for (auto& entry : list) keys.insert(keyOf(entry));
        EXPECT_FALSE(list.empty()) << name;
        EXPECT_EQ(keys.size(), list.size()) << name;
    };
    const MVCarHandler& cars = *Hub().mvCarhandler;
    auto name = [](auto& asset) { return asset->name; };
    check("models", cars.carVisuals, [](auto& visuals) { return visuals->modelKey; });
    check("tags", cars.carTags, [](auto& tag) { return tag->tag; });
    check("sounds", cars.carSounds, [](auto& sound) { return sound->key; });
    check("tracks", cars.trackVisuals, [](auto& track) { return track->trackKey; });
    check("special races", cars.specialRaces, [](auto& race) { return race->specialKey; });
    check("lamps", cars.carLightTemplates, [](auto& lamp) { return lamp.lightShape; });
    check("lamp colours", cars.carLightColors, [](auto& color) { return color.lightType; });
    check("rarities", cars.rarenessNames, [](auto& key) { return key; });
    check("logos", cars.uniCarLogos, name);
    check("workshops", cars.workshopIcons, name);
    check("small workshops", cars.workshopIconsSmall, name);
}
