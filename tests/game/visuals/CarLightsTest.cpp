#include "engine/core/time/Clock.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/light/Light.h"
#include "game/data/races/Track.h"
#include "game/visuals/lights/LightGlow.h"
#include "game/visuals/lights/RealtimeCarLights.h"
#include "game/visuals/lights/SequentialLightsController.h"
#include "tests/game/visuals/CarsTest.h"

using Type = CarLightType;

class CarLightsTest : public CarsTest {
protected:
    ~CarLightsTest() override { Track::SetCurrentTrackVariant(TrackVariant::Normal); }

    static int Lamps(const BaseAddLightsObj& car, Type type) {
        int count = 0;
        for (auto& light : car.GetCarLightsOfType(type)) count += bool(light->lightObj);
        return count;
    }
};

TEST_F(CarLightsTest, FollowsTheTrackIntoTheNight) {
    Car3DModel& car = Spawn();
    Frames(2);
    EXPECT_EQ(Lamps(car, Type::HEADLIGHT_PRIMARY), 0);
    Track::SetCurrentTrackVariant(TrackVariant::Night);
    EXPECT_EQ(Lamps(car, Type::HEADLIGHT_PRIMARY), 2);
    EXPECT_EQ(Lamps(car, Type::REARLIGHT_PRIMARY), 2);
    Ref<Object> cone = car.GetCarLightsOfType(Type::HEADLIGHT_PRIMARY)[0]->lightConeObj;
    ASSERT_TRUE(cone);
    EXPECT_FALSE(car.GetCarLightsOfType(Type::REARLIGHT_PRIMARY)[0]->lightConeObj);
    EXPECT_NEAR(cone->transform.Scale().x, 0.06f, 0.001f);
    EXPECT_NEAR(cone->transform.Forward().y, -std::sin(10 * Radians), 0.01f);

    Track::SetCurrentTrackVariant(TrackVariant::Rain);
    EXPECT_EQ(Lamps(car, Type::HEADLIGHT_PRIMARY), 2);
    Track::SetCurrentTrackVariant(TrackVariant::Normal);
    EXPECT_EQ(Lamps(car, Type::HEADLIGHT_PRIMARY), 0);
    EXPECT_FALSE(cone);
}

TEST_F(CarLightsTest, HeadlightsGlareAtACameraThatTheyFace) {
    Track::SetCurrentTrackVariant(TrackVariant::Night);
    Object& eye = Object::Create("Eye");
    Spawn().SetLensFlairCameraTransform(eye);
    auto glare = [&](float yaw) {
        eye.transform.SetEuler({40, yaw, 0});
        Frames(2);
        return Object::FindAnywhere("FlareLeft")->Get<MeshRenderer>()->IsEnabled();
    };
    EXPECT_EQ((std::vector{glare(0), glare(135), glare(90), glare(-170)}),
              (std::vector{false, true, false, true}));
}

TEST_F(CarLightsTest, StaysDarkInMenusWithAllThatIsMounted) {
    Track::SetCurrentTrackVariant(TrackVariant::Night);
    Car3DModel& car = Spawn();
    car.SetCar(Record({"roof_lamp01"}));
    Frames(2);
    auto* beacon = car.GetAccessoryPlacementTransform("roof_pos")->GetInChildren<BaseAddLightsObj>();
    EXPECT_EQ(Lamps(*beacon, Type::YELLOW), 1);
    car.SetShouldCheckTrackVariant(false);
    EXPECT_EQ(Lamps(car, Type::HEADLIGHT_PRIMARY) + Lamps(*beacon, Type::YELLOW), 0);
    car.SetShouldCheckTrackVariant(true);
    EXPECT_EQ(Lamps(car, Type::HEADLIGHT_PRIMARY), 0) << "only the next change lights them";
    car.OnTrackVariantChanged();
    EXPECT_EQ(Lamps(car, Type::HEADLIGHT_PRIMARY), 2);
}

TEST_F(CarLightsTest, ACarCastsNoShadowWhileItsHeadlightsShine) {
    Car3DModel& car = Spawn();
    car.SetCar(Record({"roof_crown01"}));
    auto& crown = *car.GetAccessoryPlacementTransform("roof_pos")->GetInChildren<Renderer>();
    RealtimeCarLights& lights = car.AddRealtimeCarLights();
    lights.SetLights(true);
    auto shining = lights.object->GetAllInChildren<Light>();
    ASSERT_EQ(shining.size(), 2u);
    EXPECT_GT(shining[0]->GetTransform().Position().z, 1.5f);
    EXPECT_FALSE(car.GetCarBodyRenderer().castsShadows || crown.castsShadows);
    lights.SetLights(false);
    EXPECT_TRUE(car.GetCarBodyRenderer().castsShadows && crown.castsShadows);
}

TEST_F(CarLightsTest, GlowsRunAlongTheLampsAndAreAddedOnce) {
    Object& bar = Place(R"(<template><object name="bar">
        <BaseAddLightsObj setUpAsLightGlow="true" _shouldCheckTrackVariant="false" _carLights="a b"/>
        <SequentialLightsController timeBetweenTurnOn="0.2"/>
        <object name="a"><CarLights carLightType="BLUE"/></object>
        <object name="b"><CarLights carLightType="BLUE"/></object></object></template>)");
    auto& lamps = *bar.Get<BaseAddLightsObj>();
    auto& row = *bar.Get<SequentialLightsController>();
    lamps.AddLights(Hub().mvCarhandler.Get());
    lamps.AddLights(Hub().mvCarhandler.Get());
    ASSERT_EQ(row.lights.size(), 2u);
    EXPECT_EQ(bar.GetAllInChildren<LightGlow>().size(), 2u);
    Pass(0.35);
    EXPECT_EQ(row.lights[0]->Status(), LightGlow::LightStatus::Off);
    EXPECT_EQ(row.lights[1]->Status(), LightGlow::LightStatus::On);
}
