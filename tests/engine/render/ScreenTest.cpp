#include "engine/render/screen/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/StageRoot.h"
#include "engine/render/View.h"
#include "engine/render/effects/Effects.h"
#include "engine/render/gpu/DrawList.h"
#include "engine/render/light/Environment.h"
#include "engine/render/light/Light.h"
#include "engine/render/models/Shapes.h"
#include "engine/render/screen/Drawing.h"
#include "engine/render/screen/ShownCameras.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/SceneClass.h"
#include "engine/scene/assets/Assets.h"
#include "engine/ui/widgets/Image.h"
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

TEST_F(ScreenTest, DrawsTheInterfaceOnlyWhereItHasChanged) {
    const Color red(1, 0, 0), blue(0, 0, 1), mark(1, 0, 1);
    Add({{0, 0}, Vec2(Screen::Size())}, blue);
    auto& panel = Add({{0, 0}, {50, 50}}, red);
    RenderTexture& screen = Screen::Target();
    auto draw = [&] {
        Screen::DrawNextFrames(1);
        Frames(1);
        return screen.Read();
    };
    for (float x : {50.0f, 0.0f}) { // the first frame is drawn whole
        panel.drawing.matrix[3].x = x;
        draw();
    }
    uint64_t content = screen.Content();
    screen.Begin();
    screen.Clear(mark, {{700, 1300}, {20, 20}});
    screen.SetContent(content);
    panel.drawing.matrix[3].x = 100;
    Picture picture = draw();
    EXPECT_EQ(At(picture, 25, 25), blue);
    EXPECT_EQ(At(picture, 125, 25), red);
    EXPECT_EQ(At(picture, 710, 1310), mark);
    screen.Begin(); // anybody may have drawn there now
    panel.drawing.matrix[3].x = 0;
    EXPECT_EQ(At(draw(), 710, 1310), blue);
    Window::ReplaceContext();
    EXPECT_EQ(At(draw(), 710, 1310), blue);
}

TEST_F(ScreenTest, CapturesLargerThanTheScreen) {
    Add({{100, 0}, {100, 100}}, Color(1, 0, 0)).drawing.clip = Rect{{100, 0}, {50, 100}};
    Picture picture = Screen::Capture(2);
    EXPECT_EQ(picture.width, 1500);
    EXPECT_EQ(At(picture, 202, 150), Color(1, 0, 0));
    EXPECT_EQ(At(picture, 298, 150), Color(1, 0, 0));
    EXPECT_EQ(At(picture, 302, 150), Color(0, 0, 0));
}

// A box in the sun before a camera, and ways to change what is seen.
class StillFrameTest : public ScreenTest {
protected:
    void SetUp() override {
        ScreenTest::SetUp();
        Object& eye = Object::Create("eye");
        camera = &eye.Add<Camera>();
        sun = &Object::Create("sun").Add<Light>();
        sun->GetTransform().SetEuler({90, 0, 0});
        air = &Object::Create("air").Add<Environment>();
        material = MakeAsset<Material>(Assets::Load<Shader>("shaders#painted_scenery"));
        texture = MakeAsset<Texture>(Picture(2, 2));
        material->SetTexture(texture);
        box = &AddBox({0, 0, 5});
        caster = &AddBox({0, 20, 5}); // out of sight
    }
    MeshRenderer& AddBox(const Vec3& position) {
        auto mesh = MakeAsset<Mesh>();
        Shapes::AddBox(*mesh, {0, 0, 0}, {1, 1, 1}, Color());
        mesh->FitBounds();
        auto& renderer = Object::Create("box").Add<MeshRenderer>();
        renderer.object->transform.SetPosition(position);
        renderer.SetMesh(mesh);
        renderer.SetMaterials({material});
        return renderer;
    }
    // Whether the next frame paints over what lies on the screen.
    bool IsDrawn() {
        RenderTexture& screen = Screen::Target();
        screen.Begin();
        screen.Clear(Color(1, 0, 1), {{0, 0}, Vec2(Screen::Size())});
        Screen::DrawNextFrames(1);
        Frames(1);
        return At(screen.Read(), 0, 0) != Color(1, 0, 1);
    }
    bool ComesToRest() {
        for (int frames = 0; frames < 10; ++frames)
            if (!IsDrawn()) return true;
        return false;
    }

    Ref<Camera> camera;
    Ref<Light> sun;
    Ref<Environment> air;
    Ref<MeshRenderer> box, caster;
    AssetPtr<Material> material;
    AssetPtr<Texture> texture;
};

TEST_F(StillFrameTest, ABlurredPictureStandsStillUntilTheWindowChanges) {
    auto& blur = camera->object->Add<Blur>();
    blur.size = 2;
    blur.standsStill = true;
    PlainRectangle& panel = Add({{0, 0}, {10, 10}}, Color());
    auto center = [] { return At(Screen::Target().Read(), Screen::Width() / 2, Screen::Height() / 2); };
    ASSERT_TRUE(ComesToRest());
    box->GetTransform().SetPosition({100, 0, 5});
    EXPECT_FALSE(IsDrawn());
    panel.drawing.matrix[3].x = 5;
    ASSERT_TRUE(IsDrawn());
    Color withBox = center();
    Window::OpenOffscreen({300, 400});
    ASSERT_TRUE(IsDrawn());
    Color without = center();
    EXPECT_NE(withBox, without);
    box->GetTransform().SetPosition({0, 0, 5});
    blur.standsStill = false;
    ASSERT_TRUE(IsDrawn());
    EXPECT_NE(center(), without);
}

TEST_F(StillFrameTest, OnlyAFrameThatEqualsTheLastOneIsLeftOut) {
    EXPECT_TRUE(IsDrawn());
    PlainRectangle& panel = Add({{0, 0}, {10, 10}}, Color());
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"a thing moves", [&] { box->GetTransform().SetPosition({0.1f, 0, 5}); }},
        {"so does one that only its shadow tells of",
         [&] { caster->GetTransform().SetPosition({1, 20, 5}); }},
        {"it bends", [&] { box->OwnMesh()->VerticesChanged(); }},
        {"it has another colour", [&] { material->SetColor(Color(1, 0, 0)); }},
        {"its texture is written anew", [&] { texture->Write(Picture(2, 2)); }},
        {"the camera turns", [&] { camera->GetTransform().SetEuler({0, 1, 0}); }},
        {"the sun sinks", [&] { sun->intensity = 0.5f; }},
        {"fog comes up", [&] { air->hazeEnd = 20; }},
        {"the picture blurs", [&] { camera->object->Add<Blur>().size = 3; }},
        {"a panel moves", [&] { panel.drawing.matrix[3].x = 5; }},
        {"the window has lost its picture", Drawing::Repeat},
        {"a picture was taken", [] { Screen::Capture(); }},
        {"the graphics chip has forgotten all", Window::ReplaceContext},
        {"the window has another size", [] { Window::OpenOffscreen({300, 400}); }},
    };
    for (auto& [what, change] : changes) {
        ASSERT_TRUE(ComesToRest()) << "before " << what;
        change();
        EXPECT_TRUE(IsDrawn()) << what;
    }
    Window::OpenOffscreen();
    material->shader = Assets::Load<Shader>("shaders#clouds");
    EXPECT_TRUE(ComesToRest());
    material->SetVector("_ScrollSpeed", {1, 0, 0, 0});
    EXPECT_FALSE(ComesToRest()) << "its surface flows";
}

TEST_F(StillFrameTest, ALaterCameraHidesEarlierOnes) {
    auto countShown = [] {
        ShownCameras::Choose(DrawList(), View());
        return ShownCameras::InOrder().size();
    };
    auto& later = Object::Create("later").Add<Camera>();
    later.order = 1;
    EXPECT_EQ(countShown(), 1u);
    later.viewport.size.x = 0.5f;
    EXPECT_EQ(countShown(), 2u) << "half of the first one shows";
    later.viewport.size.x = 1;
    later.background = Camera::Background::Keep;
    EXPECT_EQ(countShown(), 2u) << "it shows behind the later one";
    EXPECT_EQ(Camera::Main(), camera.Get());
}

TEST_F(StillFrameTest, ACameraMayBeDestroyedInTheFrameThatWouldShowIt) {
    auto& filming = Object::Create("filming").Add<Camera>();
    filming.target = MakeAsset<RenderTexture>();
    EXPECT_TRUE(IsDrawn());
    filming.object->Destroy();
    EXPECT_NO_THROW(IsDrawn());
}

TEST_F(StillFrameTest, APanelThatFillsTheScreenHidesTheScene) {
    auto isSceneDrawn = [&] {
        EXPECT_TRUE(ComesToRest());
        box->GetTransform().SetPosition(box->GetTransform().Position() + Vec3(0.1f, 0, 0));
        return IsDrawn();
    };
    EXPECT_TRUE(isSceneDrawn());
    Object& panel =
        Place("<template><object name='Screen' anchor='center'><Canvas/>"
              "<object name='Panel' anchor='stretch'><Image color='#203040'/></object></object></template>");
    Object& image = panel.Child(0);
    EXPECT_FALSE(isSceneDrawn());
    image.GetRect().SetAnchoredX(30); // as it slides away
    EXPECT_TRUE(isSceneDrawn());
    image.GetRect().SetAnchoredX(0);
    image.Get<Image>()->SetAlpha(0.9f);
    EXPECT_TRUE(isSceneDrawn());
}

TEST_F(StillFrameTest, ATextureKeepsItsPictureWhileTheSceneStandsStill) {
    ASSERT_TRUE(ComesToRest()); // the programs are there
    auto& filming = Object::Create("filming").Add<Camera>();
    filming.order = -1; // before any other has drawn
    filming.target = MakeAsset<RenderTexture>();
    RenderTexture& picture = *filming.target;
    auto isDrawn = [&] {
        uint64_t scene = picture.Content();
        picture.Begin();
        picture.Clear(Color(1, 0, 1), {{0, 0}, {1, 1}});
        picture.SetContent(scene);
        Drawing::Repeat();
        Screen::DrawNextFrames(1);
        Frames(1);
        return At(picture.Read(), 0, 0) != Color(1, 0, 1);
    };
    EXPECT_TRUE(isDrawn());
    EXPECT_FALSE(isDrawn());
    box->GetTransform().SetPosition({0.1f, 0, 5});
    EXPECT_TRUE(isDrawn());
    EXPECT_FALSE(isDrawn());
    material->SetTexture(AssetPtr<Texture>(filming.target.Shared()));
    EXPECT_TRUE(isDrawn());
    EXPECT_FALSE(isDrawn()) << "nor does it change what it shows";
    picture.Begin();
    EXPECT_TRUE(isDrawn()) << "something else was drawn into it";
    Window::ReplaceContext();
    EXPECT_TRUE(isDrawn()) << "the graphics chip has forgotten all, programs too";
}

TEST_F(StillFrameTest, AStageIsDrawnOnlyWhileItsPictureShows) {
    Object& stage = Object::Create("stage");
    stage.Add<StageRoot>();
    auto& filming = Object::Create("eye", &stage).Add<Camera>();
    filming.target = MakeAsset<RenderTexture>();
    DrawList interface;
    ShownCameras::Choose(interface, View());
    EXPECT_EQ(ShownCameras::InOrder().size(), 1u);
    const Mesh& mesh = Mesh::WholePicture();
    interface.Add({.mesh = &mesh, .material = material.Get(), .texture = filming.target.Get()});
    ShownCameras::Choose(interface, View());
    EXPECT_EQ(ShownCameras::InOrder().size(), 2u);
}
