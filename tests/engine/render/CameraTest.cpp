#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/StageRoot.h"
#include "engine/render/models/Shapes.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/assets/Assets.h"
#include "tests/EngineTest.h"

class CameraTest : public EngineTest {
protected:
    static Camera& AddCamera(Object& object) {
        auto& camera = object.Add<Camera>();
        camera.background = Camera::Background::Keep;
        camera.target = MakeAsset<RenderTexture>(RenderTexture::Settings{.width = 100, .height = 100});
        camera.fieldOfView = 90;
        return camera;
    }
    static MeshRenderer& AddBox(Object& object, const Vec3& position, const Color& color = Color()) {
        auto mesh = MakeAsset<Mesh>();
        Shapes::AddBox(*mesh, {0, 0, 0}, {1, 1, 1}, color);
        mesh->FitBounds();
        auto& renderer = Object::Create("box", &object).Add<MeshRenderer>();
        renderer.object->transform.SetLocalPosition(position);
        renderer.SetMesh(mesh);
        renderer.SetMaterials({MakeAsset<Material>(Assets::Load<Shader>("shaders#scenery"))});
        return renderer;
    }
    static int AlphaAt(Camera& camera, int x, int y) {
        camera.Render();
        return camera.target->Read().At(x, y)[3];
    }
};

TEST_F(CameraTest, PointsGoThereAndBack) {
    Object& object = Object::Create("eye");
    object.transform.SetPosition({3, 10000, 5});
    object.transform.SetEuler({20, 130, 0});
    auto& camera = object.Add<Camera>();
    Vec3 ahead = object.transform.PointToWorld({0, 0, 10});
    EXPECT_LT(glm::distance(camera.ToPixels(ahead), Vec3(375, 667, 10)), 0.1f);
    EXPECT_GT(camera.ToPixels(object.transform.PointToWorld({1, 2, 10})).x, 375);
    EXPECT_GT(camera.ToPixels(object.transform.PointToWorld({1, 2, 10})).y, 667);
    EXPECT_LT(glm::distance(camera.CameraToWorld({0, 0, -10}), ahead), 0.01f);
    for (bool isOrthographic : {false, true}) {
        camera.isOrthographic = isOrthographic;
        Vec3 pixels(100, 900, 7);
        EXPECT_LT(glm::distance(camera.ToPixels(camera.FromPixels(pixels)), pixels), 0.1f);
        Camera::Ray ray = camera.RayThrough({100, 900});
        EXPECT_LT(glm::distance(Vec2(camera.ToPixels(ray.from + ray.direction * 30.0f)), Vec2(100, 900)),
                  0.1f);
    }
}

TEST_F(CameraTest, TheProjectionCanBeShifted) {
    auto& camera = Object::Create("eye").Add<Camera>();
    Mat4 projection = camera.Projection();
    projection[2][1] = -0.25f;
    camera.SetProjection(projection);
    EXPECT_NEAR(camera.ToViewport({0, 0, 10}).y, 0.5f + 0.125f, 1e-4f);
    camera.ResetProjection();
    EXPECT_NEAR(camera.ToViewport({0, 0, 10}).y, 0.5f, 1e-4f);
}

TEST_F(CameraTest, NarrowPicturesCanShowAsMuchBesideAsWiderOnes) {
    auto& camera = Object::Create("eye").Add<Camera>();
    camera.fieldOfView = 90;
    float upright = camera.ToViewport({1, 0, 10}).x;
    camera.narrowest = 1;
    EXPECT_NEAR(camera.ToViewport({1, 0, 10}).x, 0.55f, 1e-4f);
    camera.narrowest = camera.Aspect() / 2;
    EXPECT_NEAR(camera.ToViewport({1, 0, 10}).x, upright, 1e-4f) << "this one is wide enough";
}

TEST_F(CameraTest, DrawsWhatItsLayersAndBoundsShow) {
    Object& root = Object::Create("root");
    Camera& camera = AddCamera(root);
    camera.SetEnabled(false); // draws by hand all the same
    MeshRenderer& box = AddBox(root, {0, 0, 3});
    EXPECT_EQ(AlphaAt(camera, 50, 50), 255);
    EXPECT_EQ(AlphaAt(camera, 5, 50), 0);
    box.object->transform.SetLocalScale({-1, 1, 1});
    EXPECT_EQ(AlphaAt(camera, 50, 50), 255) << "mirrored";
    box.object->layer = 9;
    camera.layers = ~(1u << 9);
    EXPECT_EQ(AlphaAt(camera, 50, 50), 0);
    camera.layers = 1u << 9;
    EXPECT_EQ(AlphaAt(camera, 50, 50), 255);
    box.OwnMaterial()->SetTexture(AssetPtr<Texture>(camera.target.Shared()));
    EXPECT_EQ(AlphaAt(camera, 50, 50), 0) << "a picture cannot show itself";
    box.OwnMaterial()->SetTexture(nullptr);
    box.object->Destroy();
    EXPECT_EQ(AlphaAt(camera, 50, 50), 0) << "the dead are not drawn";
}

TEST_F(CameraTest, StagesSeeOnlyThemselves) {
    Object &left = Object::Create("left"), &right = Object::Create("right"), &scene = Object::Create("scene");
    left.Add<StageRoot>();
    right.Add<StageRoot>();
    AddBox(left, {0, 1, 3});
    AddBox(right, {0, -1, 3});
    AddBox(scene, {1, 0, 3});
    Vec2 places[] = {{50, 66}, {50, 34}, {66, 50}};
    Camera* cameras[] = {&AddCamera(left), &AddCamera(right), &AddCamera(scene)};
    for (size_t i = 0; i < 3; ++i)
        for (size_t j = 0; j < 3; ++j)
            EXPECT_EQ(AlphaAt(*cameras[i], int(places[j].x), int(places[j].y)), i == j ? 255 : 0) << i << j;
}

TEST_F(CameraTest, TheScenesNightDoesNotFallOnAStage) {
    Object &stage = Object::Create("stage"), &scene = Object::Create("scene");
    stage.Add<StageRoot>();
    auto brightness = [](Object& world) {
        AddBox(world, {0, 0, 3});
        Camera& camera = AddCamera(Object::Create("eye", &world));
        camera.Render();
        return camera.target->Read().At(50, 50)[0];
    };
    int day = brightness(stage);
    Properties before = Properties::Global();
    Properties::Global().SetColor("_ShadowColor", Color(0.1f, 0.1f, 0.2f));
    EXPECT_EQ(brightness(stage), day);
    EXPECT_LT(brightness(scene), day);
    Properties::Global() = before;
}

TEST_F(CameraTest, ATextureIsEmptyUntilItIsDrawnAgain) {
    Object& root = Object::Create("root");
    Camera& camera = AddCamera(root);
    AddBox(root, {0, 0, 3});
    EXPECT_EQ(AlphaAt(camera, 50, 50), 255);
    auto still = camera.target->Still();
    camera.target->Release();
    EXPECT_EQ(camera.target->Read().At(50, 50)[3], 0);
    EXPECT_EQ(still->Read().At(50, 50)[3], 255);

    Object& viewer = Object::Create("viewer");
    viewer.Add<StageRoot>();
    auto& view = Object::Create("view", &viewer).Add<SpriteRenderer>();
    view.object->transform.SetLocalPosition({0, 0, 1});
    for (bool isDrawn : {true, false}) {
        view.SetSprite(MakeAsset<Sprite>(isDrawn ? still : AssetPtr<Texture>(camera.target.Shared())));
        EXPECT_EQ(AlphaAt(AddCamera(viewer), 50, 50), isDrawn ? 255 : 0);
    }
    EXPECT_EQ(AlphaAt(camera, 50, 50), 255);
}

TEST_F(CameraTest, OwnMaterialsLeaveTheSharedOnesAlone) {
    Object& root = Object::Create("root");
    MeshRenderer &first = AddBox(root, {0, 0, 3}), &second = AddBox(root, {0, 0, 3});
    auto shared = MakeAsset<Material>();
    shared->name = "cars#CarColor";
    auto text = "<template><object name=\"a\"><MeshRenderer/></object></template>";
    MeshRenderer& third = *Place(text).Get<MeshRenderer>();
    EXPECT_TRUE(third.SharedMaterials().empty());
    first.SetMaterials({shared, shared});
    second.SetMaterials(first.OwnMaterials());
    EXPECT_EQ(second.OwnMaterials()[1].Get(), shared.Get()) << "what was set is its own";

    Object& copy = first.object->Copy();
    auto& copied = *copy.Get<MeshRenderer>();
    EXPECT_EQ(copied.SharedMaterials()[0].Get(), shared.Get());
    copied.OwnMaterial()->SetColor(Color(1, 0, 0));
    EXPECT_EQ(copied.OwnMaterial()->name, shared->name);
    EXPECT_EQ(shared->GetColor(), Color());
}
