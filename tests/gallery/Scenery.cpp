#include "tests/gallery/Scenery.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/effects/Effects.h"
#include "engine/render/effects/Particles.h"
#include "engine/render/light/Environment.h"
#include "engine/render/light/Light.h"
#include "engine/render/light/Projector.h"
#include "engine/render/models/Shapes.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Assets.h"
#include <array>

namespace {

AssetPtr<Material> MaterialOf(const std::string& shader, const Color& color = Color()) {
    auto material = MakeAsset<Material>(Assets::Load<Shader>("shaders#" + shader));
    material->SetColor(color);
    return material;
}

MeshRenderer& Place(Object& parent, const std::string& name, const Vec3& position, AssetPtr<Mesh> mesh,
                    AssetPtr<Material> material) {
    Object& object = Object::Create(name, &parent);
    object.transform.SetLocalPosition(position);
    auto& renderer = object.Add<MeshRenderer>();
    mesh->FitBounds();
    renderer.SetMesh(mesh);
    renderer.SetMaterials({material});
    return renderer;
}

AssetPtr<Mesh> Tree(float height) {
    auto mesh = MakeAsset<Mesh>();
    Color leaves(0.42f, 0.62f, 0.33f);
    Shapes::AddTurned(*mesh, {0, 0, 0}, {{0.14f, 0}, {0.1f, height * 0.4f}}, 6, Color(0.45f, 0.33f, 0.26f));
    Shapes::AddTurned(*mesh, {0, height * 0.3f, 0}, {{0, 0}, {height * 0.26f, 0.1f}, {0, height * 0.45f}}, 7,
                      leaves);
    Shapes::AddTurned(*mesh, {0, height * 0.55f, 0}, {{0, 0}, {height * 0.19f, 0.08f}, {0, height * 0.45f}},
                      7, leaves);
    return mesh;
}

AssetPtr<Mesh> House(const Color& wall, const Color& roof) {
    auto mesh = MakeAsset<Mesh>();
    Shapes::AddBox(*mesh, {0, 1.5f, 0}, {5, 3, 4}, wall);
    Shapes::AddPulled(*mesh, {{-2.9f, 2.9f}, {0, 5}, {2.9f, 2.9f}}, -2.3f, 4.6f, roof);
    for (float x : {-1.4f, 1.4f})
        Shapes::AddBox(*mesh, {x, 1.7f, -2.02f}, {0.9f, 1, 0.06f}, Color(0.25f, 0.35f, 0.45f));
    Shapes::AddBox(*mesh, {0, 1, -2.02f}, {0.9f, 2, 0.06f}, Color(0.5f, 0.3f, 0.25f));
    return mesh;
}

// Sides are outlines in Z and Y, so they are pulled along X.
void AddSide(Mesh& mesh, std::vector<Vec2> outline, float width, const Color& color) {
    size_t first = mesh.vertices.size();
    Shapes::AddPulled(mesh, outline, -width / 2, width, color);
    for (size_t i = first; i < mesh.vertices.size(); ++i) {
        Vertex& vertex = mesh.vertices[i];
        vertex.position = {-vertex.position.z, vertex.position.y, vertex.position.x};
        vertex.normal = {-vertex.normal.z, vertex.normal.y, vertex.normal.x};
    }
}

// A turned wheel, laid on its side and put where the car has one.
void AddWheel(Mesh& wheels, float side, float z) {
    Color rubber(0.17f, 0.18f, 0.21f), rim(0.8f, 0.82f, 0.85f);
    size_t first = wheels.vertices.size();
    Shapes::AddTurned(
        wheels, {0, 0, 0},
        {{0, -0.13f}, {0.3f, -0.13f}, {0.36f, -0.08f}, {0.36f, 0.08f}, {0.3f, 0.13f}, {0.2f, 0.13f}}, 12,
        rubber);
    Shapes::AddTurned(wheels, {0, 0, 0}, {{0.2f, 0.13f}, {0, 0.1f}}, 12, rim);
    for (size_t i = first; i < wheels.vertices.size(); ++i) {
        Vertex& vertex = wheels.vertices[i];
        vertex.position = {side * (vertex.position.y + 0.76f), vertex.position.x * -side + 0.36f,
                           vertex.position.z + z};
        vertex.normal = {side * vertex.normal.y, vertex.normal.x * -side, vertex.normal.z};
    }
}

void AddSticker(Object& car) {
    Object& sticker = Object::Create("Sticker", &car);
    sticker.transform.SetLocalPosition({0, 2, 1.45f});
    sticker.transform.SetLocalEuler({90, 180, 0});
    auto& projector = sticker.Add<Projector>();
    Picture stripes(64, 64);
    for (int y = 4; y < 60; ++y)
        for (int x = 4; x < 60; ++x)
            if (x / 12 % 2 == 0) std::fill_n(stripes.At(x, y), 4, 255);
    auto paint = MaterialOf("decal");
    paint->SetTexture("_ShadowTex", MakeAsset<Texture>(stripes));
    projector.SetMaterial(paint);
    projector.size = 0.5f;
    projector.farPlane = 1.4f;
}

void AddSmoke(Object& car) {
    auto& smoke = Object::Create("Smoke", &car).Add<Particles>();
    smoke.object->transform.SetLocalPosition({0.5f, 0.3f, -2});
    smoke.object->transform.SetLocalEuler({-20, 180, 0});
    smoke.SetMaterials({MaterialOf("smoke", Color(0.95f, 0.95f, 0.97f))});
    smoke.OwnMaterial()->SetColor("_ColorDark", Color(0.7f, 0.72f, 0.8f));
    smoke.sizeMultiplier = 2.2f;
    smoke.Advance(2);
}

void AddHeadlight(Object& car, float side) {
    Object& lamp = Object::Create("Headlight", &car);
    lamp.transform.SetLocalPosition({side, 0.65f, 2.02f});
    lamp.transform.SetLocalEuler({8, 0, 0});
    auto& light = lamp.Add<Light>();
    light.kind = Light::Kind::Spot;
    light.color = Color(1, 0.9f, 0.65f);
    light.intensity = 2.5f;
    light.range = 22;
    light.spotAngle = 50;
    auto cone = MakeAsset<Mesh>();
    Shapes::AddTurned(*cone, {0, 0, 0}, {{0.08f, 0}, {0.5f, 2.5f}}, 16, Color());
    for (Vertex& vertex : cone->vertices) {
        vertex.color.a = vertex.position.y > 1 ? 0 : 110;
        vertex.position = {vertex.position.x, -vertex.position.z, vertex.position.y};
    }
    Place(lamp, "Cone", {0, 0, 0}, cone, MaterialOf("cone"));
    auto glow = MakeAsset<Mesh>();
    auto corner = [](float x, float y) { return Vertex{.position = {x, y, 0.05f}, .uv = Vec2(x, y) + 0.5f}; };
    glow->AddQuad(corner(-0.5f, -0.5f), corner(-0.5f, 0.5f), corner(0.5f, 0.5f), corner(0.5f, -0.5f));
    Place(lamp, "Glow", {0, 0, 0}, glow, MaterialOf("glow", Color(1, 0.95f, 0.8f)));
}

void AddCar(Object& parent, const Vec3& position, const Color& color, bool isGhost, bool hasLights) {
    auto body = MakeAsset<Mesh>(), glass = MakeAsset<Mesh>(), wheels = MakeAsset<Mesh>();
    AddSide(*body, {{-1.95f, 0.35f}, {-2, 0.75f}, {-1.7f, 0.95f}, {1.1f, 0.95f}, {1.95f, 0.72f}, {2, 0.35f}},
            1.7f, Color());
    AddSide(*body, {{-1.2f, 1.38f}, {-1.05f, 1.45f}, {0.15f, 1.45f}, {0.3f, 1.38f}}, 1.3f, Color());
    AddSide(*glass, {{-1.65f, 0.95f}, {-1.2f, 1.38f}, {0.3f, 1.38f}, {0.95f, 0.95f}}, 1.4f, Color());
    for (float side : {-1.0f, 1.0f})
        for (float z : {-1.2f, 1.25f}) AddWheel(*wheels, side, z);
    std::string shader = isGhost ? "ghost" : "paint";
    Object& car = *Place(parent, "Car", position, body, MaterialOf(shader, color)).object;
    Place(car, "Glass", {0, 0, 0}, glass,
          MaterialOf(isGhost ? "ghost" : "glass", Color(0.12f, 0.16f, 0.22f, 0.8f)));
    Place(car, "Wheels", {0, 0, 0}, wheels, MaterialOf(isGhost ? "ghost" : "scenery"));
    if (isGhost) return;
    AddSticker(car);
    AddSmoke(car);
    if (!hasLights) return;
    for (float side : {-0.6f, 0.6f}) AddHeadlight(car, side);
}

AssetPtr<Mesh> Ground() {
    auto mesh = MakeAsset<Mesh>();
    auto strip = [&](float from, float to, float height, float start, float end, const Color& color) {
        std::array corners = {Vec3(from, height, start), Vec3(from, height, end), Vec3(to, height, end),
                              Vec3(to, height, start)};
        Shapes::AddFace(*mesh, corners, color);
    };
    strip(-500, 500, 0, -500, 500, Color(0.56f, 0.7f, 0.4f));
    strip(-3.4f, 3.4f, 0.02f, -500, 500, Color(0.85f, 0.84f, 0.78f));
    strip(-3, 3, 0.04f, -500, 500, Color(0.42f, 0.44f, 0.5f));
    for (float z = -60; z < 200; z += 4) strip(-0.1f, 0.1f, 0.06f, z, z + 2, Color(0.95f, 0.95f, 0.9f));
    return mesh;
}

}

Object& BuildScenery(bool isNight) {
    Properties& weather = Properties::Global();
    weather.SetColor("_ShadowColor", isNight ? Color(0.2f, 0.24f, 0.42f) : Color(0.6f, 0.65f, 0.78f));
    weather.SetColor("_HighLightColor", isNight ? Color(0.42f, 0.5f, 0.75f) : Color(1, 1, 1));

    Object& root = Object::Create("Scenery");
    Object& eye = Object::Create("Camera", &root);
    auto& camera = eye.Add<Camera>();
    camera.fieldOfView = 50;
    eye.transform.SetPosition({8, 5, 13});
    eye.transform.LookAt({0, 0.8f, 0});

    Object& sun = Object::Create("Sun", &root);
    sun.Add<Light>().color = Color(1, 0.97f, 0.9f);
    sun.transform.SetEuler({48, 150, 0});
    auto& air = Object::Create("Air", &root).Add<Environment>();
    if (isNight) {
        air.sky = Color(0.05f, 0.08f, 0.2f);
        air.horizon = Color(0.2f, 0.26f, 0.45f);
    }

    auto scenery = MaterialOf("scenery");
    Place(root, "Ground", {0, 0, 0}, Ground(), scenery).castsShadows = false;
    AddCar(root, {1.5f, 0.06f, 2}, Color(0.93f, 0.33f, 0.27f), false, isNight);
    AddCar(root, {-1.5f, 0.06f, 4}, Color(0.27f, 0.6f, 0.87f), true, false);
    AddCar(root, {1.5f, 0.06f, -7}, Color(0.98f, 0.76f, 0.24f), false, isNight);
    Place(root, "House", {-9, 0, -2}, House(Color(0.95f, 0.9f, 0.8f), Color(0.8f, 0.42f, 0.33f)), scenery)
        .object->transform.SetEuler({0, -100, 0});
    Place(root, "House", {-10, 0, -12}, House(Color(0.8f, 0.87f, 0.9f), Color(0.35f, 0.45f, 0.6f)), scenery)
        .object->transform.SetEuler({0, -85, 0});
    for (int i = 0; i < 60; ++i) {
        float side = i % 2 ? -1 : 1;
        Place(root, "Tree", {side * (6.5f + float(i * 37 % 23)), 0, float(6 - i * 4)},
              Tree(3 + float(i * 13 % 7) * 0.4f), scenery);
    }
    return root;
}
