#include "engine/render/screen/Screen.h"
#include "engine/render/Drawable.h"
#include "engine/render/Material.h"
#include "engine/render/View.h"
#include "engine/render/gpu/DrawList.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/SceneClass.h"
#include "engine/scene/assets/Assets.h"
#include "tests/EngineTest.h"

// A rectangle in pixels, as a canvas would add it.
class PlainRectangle : public Drawable {
public:
    bool IsSeenBy(const View& view) const override { return !view.camera; }
    void AddDraws(const View&, DrawList& list) override {
        ++timesDrawn;
        if (!material) material = MakeAsset<Material>(Assets::Load<Shader>("shaders#image"));
        if (mesh.vertices.empty()) {
            auto corner = [&](float x, float y) {
                Vertex vertex;
                vertex.position = {area.min.x + x * area.size.x, area.min.y + y * area.size.y, 0};
                vertex.color = color;
                return vertex;
            };
            mesh.AddQuad(corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0));
        }
        Draw draw = drawing;
        draw.mesh = &mesh;
        draw.part = mesh.parts[0];
        draw.material = material.Get();
        list.Add(draw);
    }

    Rect area;
    int timesDrawn = 0;
    Color color;
    Draw drawing;

private:
    Mesh mesh;
    AssetPtr<Material> material;
};
REGISTER_COMPONENT(PlainRectangle, Drawable);

class ScreenTest : public EngineTest {
protected:
    PlainRectangle& Add(const Rect& area, const Color& color) {
        auto& rectangle = Object::Create("rectangle").Add<PlainRectangle>();
        rectangle.area = area;
        rectangle.color = color;
        return rectangle;
    }
    static Color At(const Picture& picture, int x, int y) {
        const uint8_t* pixel = picture.At(x, y);
        return Color(Vec4(pixel[0], pixel[1], pixel[2], pixel[3]) / 255.0f);
    }
};

TEST_F(ScreenTest, CoversByOrderThenAsAdded) {
    Add({{0, 0}, {100, 100}}, Color(1, 0, 0)).drawing.order = 2;
    Add({{0, 0}, {50, 100}}, Color(0, 1, 0)).drawing.order = 2;
    Add({{0, 0}, {200, 100}}, Color(0, 0, 1)).drawing.order = 1;
    Picture picture = Screen::Capture();
    EXPECT_EQ(picture.width, 750);
    EXPECT_EQ(At(picture, 20, 50), Color(0, 1, 0));
    EXPECT_EQ(At(picture, 70, 50), Color(1, 0, 0));
    EXPECT_EQ(At(picture, 150, 50), Color(0, 0, 1));
    EXPECT_EQ(At(picture, 150, 150), Color(0, 0, 0));
}

TEST_F(ScreenTest, MasksAndClipsCutAway) {
    Add({{10, 0}, {50, 50}}, Color()).drawing.masking = Draw::Masking::Begin;
    Add({{0, 0}, {100, 100}}, Color(1, 0, 0)).drawing.masks = 1;
    auto& end = Add({{10, 0}, {50, 50}}, Color());
    end.drawing.masking = Draw::Masking::End;
    end.drawing.masks = 1;
    Add({{200, 0}, {100, 100}}, Color(0, 1, 0)).drawing.clip = Rect{{200, 0}, {10, 100}};
    Picture picture = Screen::Capture();
    EXPECT_EQ(At(picture, 30, 30), Color(1, 0, 0));
    EXPECT_EQ(At(picture, 5, 30), Color(0, 0, 0));
    EXPECT_EQ(At(picture, 30, 70), Color(0, 0, 0));
    EXPECT_EQ(At(picture, 205, 50), Color(0, 1, 0));
    EXPECT_EQ(At(picture, 215, 50), Color(0, 0, 0));
}

TEST_F(ScreenTest, SurvivesALostContext) {
    Add({{0, 0}, {100, 100}}, Color(1, 0, 0));
    Screen::Capture();
    Window::ReplaceContext();
    EXPECT_EQ(At(Screen::Capture(), 50, 50), Color(1, 0, 0));
}

TEST_F(ScreenTest, DrawsOnVirtualTimeOnlyWhenAsked) {
    auto& rectangle = Add({{0, 0}, {100, 100}}, Color(1, 0, 0));
    Frames(5);
    EXPECT_EQ(rectangle.timesDrawn, 0);
    Screen::DrawNextFrames(2);
    Frames(5);
    EXPECT_EQ(rectangle.timesDrawn, 2);
}

TEST_F(ScreenTest, CapturesLargerThanTheScreen) {
    Add({{100, 0}, {100, 100}}, Color(1, 0, 0)).drawing.clip = Rect{{100, 0}, {50, 100}};
    Picture picture = Screen::Capture(2);
    EXPECT_EQ(picture.width, 1500);
    EXPECT_EQ(At(picture, 202, 150), Color(1, 0, 0));
    EXPECT_EQ(At(picture, 298, 150), Color(1, 0, 0));
    EXPECT_EQ(At(picture, 302, 150), Color(0, 0, 0));
}
