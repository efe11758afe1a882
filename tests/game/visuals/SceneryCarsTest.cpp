#include "engine/core/Log.h"
#include "engine/render/MeshRenderer.h"
#include "game/data/colors/CarColor.h"
#include "game/data/colors/ColorExtension.h"
#include "game/visuals/GetRandomColor.h"
#include "game/visuals/cars/SpeceficCarInstance.h"
#include "tests/game/visuals/CarsTest.h"

class SceneryCarsTest : public CarsTest {
protected:
    Object& PlaceTowingCar() {
        return Place(R"(<template><object name="both">
            <object name="car"><SpeceficCarInstance _carVisualsList="cars/visuals#haulo" _carColorList="cars/items#color_blue"
                _accessories="cars/items#color_red cars/items#roof_rack01" childVehicle="trailer" _shouldBounce="true"/>
              <object name="place" pos="1 2 3" rot="0 90 0" scale="0.02"/></object>
            <object name="trailer"><CarMaterialSwap materials="cars/materials#scenery"/>
              <SpeceficCarInstance _autoSpawnCar="false"><OnSpawned call="trailer.OnCarModelSpawned"/></SpeceficCarInstance>
              <object name="hitch"/></object></object></template>)");
    }
    Object& PlaceProp(const std::string& component) {
        return Place(R"(<template><object name="prop">
            <MeshRenderer materials="materials/race#CarColor materials/race#track materials/cars#CarColor"/>)" +
                     component + "</object></template>");
    }
    static const Renderer::Materials& MaterialsOf(const Object& prop) {
        return prop.Get<MeshRenderer>()->SharedMaterials();
    }
};

TEST_F(SceneryCarsTest, ACarTakesItsPlaceholdersPlaceAndWhatItTowsComesInItsPaint) {
    Object& both = PlaceTowingCar();
    auto &car = both.Find("car")->Get<SpeceficCarInstance>()->Model(),
         &trailer = both.Find("trailer")->Get<SpeceficCarInstance>()->Model();
    for (int i = 0; i < 60 && !car; ++i) Frames(1);
    ASSERT_TRUE(car);
    EXPECT_EQ(car->GetTransform().Position(), Vec3(1, 2, 3));
    EXPECT_EQ(car->GetTransform().LocalScale(), Vec3(0.02f));
    EXPECT_NEAR(car->GetTransform().Forward().x, 1, 1e-4f);
    EXPECT_FALSE(both.Find("car/place")->IsActive());
    Vec3 body = car->GetCarBodyRenderer().GetTransform().LocalPosition();

    Pass(1);
    ASSERT_TRUE(trailer);
    auto& paint = car->GetCarBodyRenderer().SharedMaterials()[0];
    EXPECT_TRUE(paint->GetTexture() == Assets::Load<CarColor>("cars/colors#blue")->carColorTexture);
    EXPECT_TRUE(trailer->GetCarBodyRenderer().SharedMaterials()[0] == paint);
    EXPECT_FALSE(trailer->lightsOn);
    EXPECT_NE(car->GetCarBodyRenderer().GetTransform().LocalPosition(), body);
}

TEST_F(SceneryCarsTest, AModelThatComesTooLateOrNotAtAllDoesNoHarm) {
    ExpectError("No carReference");
    std::string errors;
    Object& both = PlaceTowingCar();
    Log::OnMessage().Add(&both, [&](const Log::Message& message) { errors += message.text; });
    auto& car = *both.Find("car")->Get<SpeceficCarInstance>();
    car.SpawnCar([](Car3DModel&) { FAIL(); });
    car.Destroy();
    Hub().mvCarhandler->carVisuals.clear();
    Pass(1);
    EXPECT_TRUE(both.Find("car/place")->IsActive());
    EXPECT_EQ(errors, "No carReference set.");
}

TEST_F(SceneryCarsTest, TheTintThatStartedLastDecidesHowAllAreAdjusted) {
    Object& first =
        PlaceProp(R"(<GetRandomColor CarColorWhite="materials/race#CarColor" limitedColors="cars/colors#blue"
        hasPredeterminedTint="true" predeterminedTint="#FF5500" value="1" saturation="1"/>)");
    Frames(1);
    auto tint = [&] { return MaterialsOf(first)[0]->GetColor("_Tint"); };
    EXPECT_EQ(tint().ToHex(), "FF5500");
    EXPECT_TRUE(MaterialsOf(first)[2] == MaterialsOf(first)[0] &&
                MaterialsOf(first)[1] != MaterialsOf(first)[0]);
    EXPECT_EQ(Assets::Load<Material>("materials/race#CarColor")->GetColor("_Tint"), Color());

    PlaceProp(R"(<GetRandomColor value="0.5" saturation="0.25" hueOffset="350"/>)");
    Frames(1);
    auto& color = *first.Get<GetRandomColor>();
    color.UpdateMaterialSettings();
    auto [h, s, v] = ColorExtension::ColorToHSV(tint());
    EXPECT_NEAR(h, 10, 0.1f);
    EXPECT_NEAR(s, 0.25f, 1e-3f);
    EXPECT_NEAR(v, 0.5f, 1e-3f);

    Color used = color.GetUsedTint();
    EXPECT_GT(used.b, used.r) << "the first question draws a colour in place of the one that was set";
    EXPECT_EQ(tint(), used);
}

TEST_F(SceneryCarsTest, NightPaintGoesOnPaintedPartsOnly) {
    Object& prop = PlaceProp(R"(<GetRandomNightColor nightCarColors="materials/night#Props"/>)");
    Frames(1);
    auto night = Assets::Load<Material>("materials/night#Props");
    EXPECT_TRUE(MaterialsOf(prop)[0] == night && MaterialsOf(prop)[1] != night &&
                MaterialsOf(prop)[2] == night);
}
