#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/assets/Assets.h"
#include "game/core/ExtensionMethods.h"
#include "game/data/colors/ColorExtension.h"
#include "game/ui/GSMath.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "tests/EngineTest.h"

class HelpersTest : public EngineTest {
protected:
    Object& PlaceSpoiler() {
        return Place(R"(<template><object name="Spoiler"><MeshRenderer mesh="models/items#spoiler03"
            materials="materials/cars#CarColor materials/cars#Details materials/cars#Glass"/></object></template>)");
    }
};

TEST_F(HelpersTest, NamesAreBrokenIntoLines) {
    std::pair<const char*, const char*> cases[] = {{"abcdefghij", "abcd\nefghij"},
                                                   {"Молния", "Молн\nия"},
                                                   {"abc", "abc \n"},
                                                   {"a bc de", "a bc \nde \n"},
                                                   {"abcdef g", "\nabcdef \ng \n"}};
    for (auto& [text, lines] : cases) EXPECT_EQ(ExtensionMethods::LineBreakString(text, 4), lines);
}

TEST_F(HelpersTest, MaterialsAreSwappedByPartsOfTheirNames) {
    Renderer& renderer = *PlaceSpoiler().Get<Renderer>();
    auto grey = Assets::Load<Material>("materials#grey"),
         color = Assets::Load<Material>("materials#silhouette");
    ExtensionMethods::SwapOutMaterials(renderer,
                                       {{"carcolor", grey}, {"GLASS", color}, {"Details", nullptr}});
    EXPECT_EQ(renderer.SharedMaterials()[0], grey);
    EXPECT_NE(renderer.SharedMaterials()[1]->name.find("Details"), std::string::npos);
    EXPECT_EQ(renderer.SharedMaterials()[2], color);
    ExtensionMethods::SwapOutMaterials(renderer, {{"*", grey}, {"grey", color}});
    EXPECT_EQ(renderer.SharedMaterials(), Renderer::Materials(3, color));
}

TEST_F(HelpersTest, AFocusedCameraSeesAThingHoweverItIsTurned) {
    Object& thing = PlaceSpoiler();
    auto& camera = Object::Create("Eye").Add<Camera>();
    ExtensionMethods::FocusCameraOnGameObject(camera, thing, 8);
    EXPECT_LT(AngleBetween(thing.transform.LocalRotation(), NoRotation), 0.1f) << "it has come round";
    float furthest = 0;
    for (int step = 0; step < 8; ++step) {
        thing.transform.Turn(Up, 45);
        Bounds box = thing.Get<Renderer>()->WorldBounds();
        for (Vec3 corner : {box.Min(), box.Max()})
            furthest = std::max(furthest, std::abs(camera.ToViewport(corner).x - 0.5f));
    }
    EXPECT_LT(furthest, 0.5f);
    EXPECT_GT(furthest, 0.3f) << "and it fills the picture";
}

TEST_F(HelpersTest, AnglesAreNegativeClockwise) {
    EXPECT_NEAR(GSMath::FullAngle({1, 0}, {0, 2}), 90, 0.01);
    EXPECT_NEAR(GSMath::FullAngleV3(Forward, {1, 5, 1}), -45, 0.01);
    EXPECT_NEAR(GSMath::DistanceToLine({1, 0, 0}, Forward, {4, 4, 9}), 5, 0.001);
}

TEST_F(HelpersTest, ColoursAreReadAndBlended) {
    using namespace ColorExtension;
    EXPECT_EQ(hexToColor("0xFF000080"), Color(1, 0, 0, 128 / 255.0f));
    EXPECT_EQ(hexToColor("#00FF00"), Color(0, 1, 0));
    EXPECT_FALSE(hexToColor("red"));
    Color a(0.25f, 0.75f, 1, 1), b(0.25f, 0.5f, 0.5f, 0.25f);
    EXPECT_EQ(Subtract(a, b), Color(0, 0.25f, 0.5f, 0.75f));
    EXPECT_EQ(Overlay(a, b), Color(0.125f, 0.75f, 1, 1));
}

TEST_F(HelpersTest, WideScreensAreTablets) {
    using namespace MVscreenresolutionHelper;
    Window::OpenOffscreen({480, 720});
    EXPECT_TRUE(IsTabletMode());
    EXPECT_NEAR(AspectRatioOfsettFromCanvas(), 0.84, 0.005);
    Window::OpenOffscreen();
    EXPECT_FALSE(IsTabletMode());
    EXPECT_NEAR(AspectRatioOfsettFromCanvas(), 1, 0.001);
}
