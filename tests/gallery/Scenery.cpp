#include "tests/gallery/Scenery.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Shapes.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Object.h"

namespace {

AssetPtr<Material> MaterialOf(const std::string& shader) {
    return MakeAsset<Material>(Assets::Load<Shader>("shaders#" + shader));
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
    Shapes::AddTurned(*mesh, {0, 0, 0}, {{0.14f, 0}, {0.1f, height * 0.4f}}, 6, Color(0.45f, 0.33f, 0.26f));
    Color leaves(0.42f, 0.62f, 0.33f);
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

AssetPtr<Mesh> Car(const Color& paint) {
    auto mesh = MakeAsset<Mesh>();
    Color dark(0.16f, 0.18f, 0.22f);
    Shapes::AddBox(*mesh, {0, 0.55f, 0}, {1.7f, 0.5f, 3.9f}, paint);
    Shapes::AddBox(*mesh, {0, 1.0f, -0.25f}, {1.45f, 0.42f, 1.9f}, dark);
    Shapes::AddBox(*mesh, {0, 1.24f, -0.25f}, {1.35f, 0.1f, 1.6f}, paint);
    for (float x : {-0.85f, 0.6f})
        for (float z : {-1.2f, 1.2f})
            Shapes::AddBox(*mesh, {x + 0.12f, 0.33f, z}, {0.26f, 0.66f, 0.66f}, dark);
    return mesh;
}

AssetPtr<Mesh> Ground() {
    auto mesh = MakeAsset<Mesh>();
    Shapes::AddFace(*mesh, {{-500, 0, -500}, {-500, 0, 500}, {500, 0, 500}, {500, 0, -500}},
                    Color(0.56f, 0.7f, 0.4f));
    Shapes::AddFace(*mesh, {{-3, 0.02f, -500}, {-3, 0.02f, 500}, {3, 0.02f, 500}, {3, 0.02f, -500}},
                    Color(0.42f, 0.44f, 0.5f));
    for (float z = -60; z < 200; z += 4)
        Shapes::AddFace(*mesh,
                        {{-0.1f, 0.03f, z}, {-0.1f, 0.03f, z + 2}, {0.1f, 0.03f, z + 2}, {0.1f, 0.03f, z}},
                        Color(0.95f, 0.95f, 0.9f));
    return mesh;
}

}

Object& BuildScenery(bool isNight) {
    Object& root = Object::Create("Scenery");
    auto scenery = MaterialOf("scenery");

    Object& eye = Object::Create("Camera", &root);
    auto& camera = eye.Add<Camera>();
    camera.fieldOfView = 50;
    eye.transform.SetPosition({7, 5, -12});
    eye.transform.LookAt({0, 1, 3});

    Object& sun = Object::Create("Sun", &root);
    sun.Add<Light>().color = isNight ? Color(0.35f, 0.42f, 0.65f) : Color(1, 0.96f, 0.88f);
    sun.transform.SetEuler({48, 35, 0});
    auto& air = Object::Create("Air", &root).Add<Environment>();
    if (isNight) {
        air.sky = Color(0.06f, 0.09f, 0.2f);
        air.horizon = Color(0.2f, 0.25f, 0.4f);
    }

    Place(root, "Ground", {0, 0, 0}, Ground(), scenery).castsShadows = false;
    Place(root, "Car", {1.5f, 0, 0}, Car(Color(0.93f, 0.33f, 0.27f)), scenery);
    Place(root, "Other car", {-1.5f, 0, 9}, Car(Color(0.27f, 0.6f, 0.87f)), scenery);
    Place(root, "House", {-9, 0, 8}, House(Color(0.95f, 0.9f, 0.8f), Color(0.8f, 0.42f, 0.33f)), scenery)
        .object->transform.SetEuler({0, -60, 0});
    Place(root, "House", {-10, 0, 20}, House(Color(0.8f, 0.87f, 0.9f), Color(0.35f, 0.45f, 0.6f)), scenery)
        .object->transform.SetEuler({0, -75, 0});
    for (int i = 0; i < 60; ++i) {
        float side = i % 2 ? -1 : 1;
        Place(root, "Tree", {side * (6 + float(i * 37 % 23)), 0, float(i * 4 - 10)},
              Tree(3 + float(i * 13 % 7) * 0.4f), scenery);
    }
    return root;
}
