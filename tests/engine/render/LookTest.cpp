#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/effects/Effects.h"
#include "engine/render/effects/Particles.h"
#include "engine/render/effects/Trail.h"
#include "engine/render/light/Environment.h"
#include "engine/render/light/Light.h"
#include "engine/render/light/Projector.h"
#include "engine/render/models/Shapes.h"
#include "engine/render/screen/Quality.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/assets/Assets.h"
#include "tests/EngineTest.h"

// A camera that looks down on a white floor from 10 units above, 20 pixels a unit; up is forwards.
class LookTest : public EngineTest {
protected:
    LookTest() {
        Properties::Global().SetColor("_ShadowColor", Color(0.5f, 0.5f, 0.5f));
        Properties::Global().SetColor("_HighLightColor", Color());
        camera.object->transform.SetPosition({0, 10, 0});
        camera.object->transform.SetEuler({90, 0, 0});
        camera.background = Camera::Background::Keep;
        camera.isOrthographic = true;
        camera.target = MakeAsset<RenderTexture>(RenderTexture::Settings{.width = 200, .height = 200});
    }

    MeshRenderer& AddBox(const Vec3& center, const Vec3& size, const std::string& shader = "scenery") {
        auto mesh = MakeAsset<Mesh>();
        Shapes::AddBox(*mesh, center, size, Color());
        mesh->FitBounds();
        auto& renderer = Object::Create("box").Add<MeshRenderer>();
        renderer.SetMesh(mesh);
        renderer.SetMaterials({MaterialOf(shader)});
        return renderer;
    }
    MeshRenderer& AddFloor() { return AddBox({0, -0.5f, 0}, {10, 1, 10}); }
    Light& AddLight(Light::Kind kind, const Vec3& position, const Vec3& angles) {
        auto& light = Object::Create("light").Add<Light>();
        light.kind = kind;
        light.object->transform.SetPosition(position);
        light.object->transform.SetEuler(angles);
        return light;
    }
    static AssetPtr<Material> MaterialOf(const std::string& shader) {
        return MakeAsset<Material>(Assets::Load<Shader>("shaders#" + shader));
    }
    static AssetPtr<Texture> Halves() { // red to the left, green to the right
        Picture picture(2, 1);
        picture.pixels = {255, 0, 0, 255, 0, 255, 0, 255};
        return MakeAsset<Texture>(picture, Texture::Filter::Nearest);
    }
    Color At(float x, float z) {
        camera.Render();
        Picture picture = camera.target->Read();
        const uint8_t* pixel = picture.At(int(100 + x * 20), int(100 + z * 20));
        return Color(Vec4(pixel[0], pixel[1], pixel[2], pixel[3]) / 255.0f);
    }

    Camera& camera = Object::Create("eye").Add<Camera>();
};

TEST_F(LookTest, ALightMapLightsWhatIsLowAndNearItsPools) {
    AddFloor();
    AddBox({2, 2, 2}, {1, 4, 1});
    AddLight(Light::Kind::Directional, {0, 0, 0}, {90, 0, 0}).intensity = 0;
    Object& lamps = Place(R"(<template><object name="lamps"><LightMap lamps="." texelSize="0.25" fade="1 3"/>
        <object name="red" pos="2 0 1"><LightPool color="#800000" radius="2"/></object>
        <object name="green" pos="-3 0 -2"><LightPool color="#008000" radius="1"/></object></object></template>)");
    Frames(1);
    EXPECT_GT(At(2, 1).r, 0.9f);
    EXPECT_GT(At(-3, -2).g, 0.9f);
    for (Vec2 dark : {Vec2(-3, -2), Vec2(2, 2), Vec2(-4.5f, 4)}) EXPECT_LT(At(dark.x, dark.y).r, 0.52f);
    lamps.SetActive(false);
    EXPECT_LT(At(2, 1).r, 0.52f);
}

TEST_F(LookTest, TheSunCastsShadowsWhereItMay) {
    AddFloor().castsShadows = false;
    AddLight(Light::Kind::Directional, {0, 0, 0}, {45, 90, 0}); // towards +X
    MeshRenderer& box = AddBox({0, 1, 0}, {1, 2, 1});
    EXPECT_NEAR(At(1.5f, 0).r, 0.5f, 0.06f);
    EXPECT_GT(At(-1.5f, 0).r, 0.9f);
    EXPECT_GT(At(1.5f, 3).r, 0.9f);
    box.castsShadows = false;
    EXPECT_GT(At(1.5f, 0).r, 0.9f);
    box.castsShadows = true;
    Quality::hasShadows = false;
    EXPECT_GT(At(1.5f, 0).r, 0.9f);
    Quality::hasShadows = true;
    box.SetMaterials({MaterialOf("ghost")});
    for (float opacity : {0.5f, 0.0f}) {
        Properties::Global().SetFloat("_Opacity", opacity);
        EXPECT_EQ(At(1.5f, 0).r > 0.9f, opacity == 0);
    }
}

// All pictures share one shadow map, which stays as large as the largest of them needs it.
TEST_F(LookTest, ShadowsOfALargerPictureAreForgotten) {
    AddFloor().castsShadows = false;
    AddLight(Light::Kind::Directional, {0, 0, 0}, {45, 90, 0});
    AddBox({0, 1, 0}, {1, 2, 1});
    auto small = camera.target;
    camera.target = MakeAsset<RenderTexture>(RenderTexture::Settings{.width = 600, .height = 600});
    camera.Render();
    camera.target = small;
    for (float x : {-4.5f, 0.0f, 4.5f})
        for (float z : {-4.5f, 4.5f}) EXPECT_GT(At(x, z).r, 0.9f) << x << " " << z;
}

TEST_F(LookTest, FarThingsFadeIntoTheHaze) {
    AddFloor();
    Color near = At(0, 0);
    Environment& air = Object::Create("air").Add<Environment>();
    air.horizon = Color(1, 0, 0);
    EXPECT_EQ(At(0, 0), near);
    air.hazeStart = 0;
    air.hazeEnd = 10;
    EXPECT_GT(At(0, 0).r, At(0, 0).g + 0.9f);
}

TEST_F(LookTest, PaintGlintsInTheSun) {
    AssetPtr<Material> paint = MaterialOf("paint");
    paint->SetColor("_Color", Color(0.2f, 0, 0));
    AddFloor().SetMaterials({paint});
    AddLight(Light::Kind::Directional, {0, 0, 0}, {90, 0, 0});
    EXPECT_GT(At(0, 0).g, At(4.5f, 0).g + 0.2f);
}

TEST_F(LookTest, LampsShineWithinTheirReach) {
    AddFloor();
    Light& lamp = AddLight(Light::Kind::Spot, {2, 3, 0}, {90, 0, 0});
    lamp.color = Color(1, 0, 0);
    lamp.range = 6;
    EXPECT_GT(At(2, 0).r, At(2, 0).g + 0.2f);
    EXPECT_EQ(At(-2, 0).r, At(-2, 0).g);
    lamp.object->SetActive(false);
    EXPECT_EQ(At(2, 0).r, At(2, 0).g);
}

TEST_F(LookTest, StickersPaintWhatLiesInTheirBox) {
    Object::Create("sun").Add<Light>().GetTransform().SetEuler(
        {40, 0, 0}); // from above it would glint on them
    MeshRenderer& floor = AddFloor();
    auto& projector = Object::Create("sticker").Add<Projector>();
    projector.object->transform.SetPosition({0, 2, 0});
    projector.object->transform.SetEuler({90, 0, 0});
    auto material = MaterialOf("decal");
    material->SetTexture("_ShadowTex", Halves());
    projector.SetMaterial(material);
    projector.farPlane = 3;
    auto isRed = [](const Color& color) { return color.r > color.g + 0.3f; }; // under its gloss
    EXPECT_TRUE(isRed(At(-0.5f, 0)));
    EXPECT_FALSE(isRed(At(0.5f, 0)));
    EXPECT_FALSE(isRed(At(1.5f, 0))) << "beside the box";
    projector.aspectRatio = -1;
    EXPECT_TRUE(isRed(At(0.5f, 0))) << "mirrored";
    floor.object->layer = 21;
    projector.ignoredLayers = 1u << 21;
    EXPECT_FALSE(isRed(At(0.5f, 0)));
    projector.ignoredLayers = 0;
    projector.farPlane = 1;
    EXPECT_FALSE(isRed(At(0.5f, 0))) << "too far away";
}

TEST_F(LookTest, GhostsFadeByTheGlobalOpacity) {
    AddBox({0, 0, 0}, {10, 1, 10}, "ghost");
    for (auto [opacity, share] : {std::pair(-0.2f, 0.0), std::pair(0.0f, 0.0), std::pair(0.5f, 0.5)}) {
        Properties::Global().SetFloat("_Opacity", opacity);
        camera.Render();
        Picture picture = camera.target->Read();
        int seen = 0;
        for (size_t i = 3; i < picture.pixels.size(); i += 4) seen += picture.pixels[i] == 255;
        EXPECT_NEAR(seen / 40000.0, share, 0.02) << opacity;
    }
}

TEST_F(LookTest, BlendShapesMoveTheirVertices) {
    MeshRenderer& box = AddBox({0, 0, 0}, {2, 2, 2});
    AssetPtr<Mesh> mesh = box.OwnMesh();
    mesh->blendShapes.emplace_back(mesh->vertices.size(), Vec3(3, 0, 0));
    auto& skinned = Object::Create("skinned").Add<SkinnedRenderer>();
    skinned.SetMesh(mesh);
    skinned.SetMaterials(box.SharedMaterials());
    box.object->Destroy();
    EXPECT_EQ(At(0, 0).a, 1);
    EXPECT_EQ(At(3, 0).a, 0);
    skinned.SetBlendShape(0, 100);
    EXPECT_EQ(At(0, 0).a, 0);
    EXPECT_EQ(At(3, 0).a, 1);
}

TEST_F(LookTest, SpritesAreTintedAndFlipped) {
    auto& sprite = Object::Create("sprite").Add<SpriteRenderer>();
    sprite.object->transform.SetEuler({90, 0, 0});
    sprite.SetSprite(MakeAsset<Sprite>(Halves()));
    sprite.GetSprite()->pixelsPerUnit = 0.5f;
    EXPECT_EQ(At(-1, 0), Color(1, 0, 0));
    sprite.isFlipped = true;
    sprite.SetColor(Color(0.5f, 1, 1, 1));
    EXPECT_EQ(At(-1, 0), Color(0, 1, 0));
    EXPECT_NEAR(At(1, 0).r, 0.5f, 0.01f);
}

TEST_F(LookTest, ParticlesFollowTheirRate) {
    auto text =
        R"(<template><object name="smoke"><Particles rate="20" lifetime="0.5" speed="1" seed="3"/></object>
                   </template>)";
    auto& particles = *Place(text).Get<Particles>();
    auto count = [&] { return particles.Count(); };
    EXPECT_TRUE(particles.IsPlaying()) << "by itself";
    Pass(2);
    EXPECT_NEAR(count(), 10, 1);
    particles.emits = false;
    Pass(0.25);
    EXPECT_NEAR(count(), 5, 1) << "the others live on";
    Pass(0.5);
    EXPECT_EQ(count(), 0);
    EXPECT_TRUE(particles.IsPlaying());
    particles.StopEmitting();
    EXPECT_FALSE(particles.IsPlaying());
    particles.Emit(7);
    EXPECT_EQ(count(), 7);
    particles.Clear();
    EXPECT_EQ(count(), 0);

    auto picture = [&] {
        particles.object->SetActive(false);
        particles.emits = true;
        particles.object->SetActive(true);
        particles.Advance(0.4f);
        return particles.WorldBounds().extents;
    };
    EXPECT_EQ(picture(), picture()) << "one seed";
}

TEST_F(LookTest, NarrowParticlesLieAlongTheirWay) {
    Place(R"(<template><object name="spark" rot="0 45 0"><Particles rate="0" burst="1" radius="0" angle="0"
        speed="0.01" startSize="2" width="0.2"/></object></template>)");
    Frames(1);
    EXPECT_EQ(At(0.5f, 0.5f).a, 1);
    EXPECT_EQ(At(0.5f, -0.5f).a, 0);
    camera.object->transform.Turn(Forward, 90);
    EXPECT_EQ(At(0.5f, 0.5f).a, 0) << "it turns with the camera";
}

TEST_F(LookTest, TrailsFadeAfterTheirTime) {
    auto& trail = Object::Create("trail").Add<Trail>();
    trail.startWidth = trail.endWidth = 1;
    for (int i = 0; i <= 30; ++i) {
        trail.object->transform.SetPosition({float(i) * 0.1f, 0, 0});
        Frames(1);
    }
    EXPECT_EQ(At(1, 0).a, 1);
    EXPECT_EQ(At(1, 1).a, 0);
    Pass(1);
    EXPECT_EQ(At(1, 0).a, 0);
}

TEST_F(LookTest, EffectsChangeTheMainPicture) {
    AddFloor();
    AddBox({0, 0.5f, 0}, {1, 1, 1}).OwnMaterial()->SetColor(Color(1, 0, 0));
    camera.target = nullptr;
    auto at = [](int x, int y) {
        Picture picture = Screen::Capture();
        return picture.At(x, y)[1];
    };
    int beside = at(375 + 72, 667), corner = at(5, 400);
    auto& blur = camera.object->Add<Blur>();
    blur.size = 7;
    EXPECT_LT(at(375 + 72, 667), beside) << "the box spreads";
    blur.SetEnabled(false);
    auto& volume = Object::Create("effects").Add<EffectVolume>();
    volume.vignette = {true, 0.8f};
    EXPECT_LT(at(5, 400), corner);
}

// Every shader must be able to draw, with and without lamps.
TEST_F(LookTest, AllShadersCanBeDrawn) {
    Light& lamp = AddLight(Light::Kind::Point, {0, 1, 0}, {0, 0, 0});
    for (const std::string& name : Assets::Names("shaders"))
        AddBox({0, 0, 0}, {1, 1, 1}, name.substr(name.find('#') + 1));
    std::string problems;
    Log::OnMessage().Add(&camera, [&](const Log::Message& message) { problems += message.text; });
    camera.Render();
    lamp.SetEnabled(false);
    camera.Render();
    Frames(1);
    EXPECT_EQ(problems, "");
}
