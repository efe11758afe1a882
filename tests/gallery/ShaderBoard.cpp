#include "tests/gallery/ShaderBoard.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/effects/Particles.h"
#include "engine/render/light/Light.h"
#include "engine/render/light/Projector.h"
#include "engine/render/models/Shapes.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Assets.h"
#include "engine/ui/text/Text3D.h"
#include <algorithm>

namespace {

AssetPtr<Mesh> Ball() {
    std::vector<Vec2> profile;
    for (int i = 0; i <= 7; ++i) {
        float angle = Pi * float(i) / 7;
        profile.emplace_back(i % 7 ? std::sin(angle) * 0.42f : 0, -std::cos(angle) * 0.42f);
    }
    auto mesh = MakeAsset<Mesh>();
    Shapes::AddTurned(*mesh, {0, 0, 0}, profile, 12, Color());
    for (Vertex& vertex : mesh->vertices)
        vertex.uv = {std::atan2(vertex.position.x, vertex.position.z) / Pi, vertex.position.y + 0.5f};
    return mesh;
}

AssetPtr<Mesh> Card() {
    auto mesh = MakeAsset<Mesh>();
    auto corner = [](float x, float y) {
        return Vertex{.position = {x * 0.8f, y * 0.8f, 0}, .normal = {0, 0, -1}, .uv = Vec2(x, y) + 0.5f};
    };
    mesh->AddQuad(corner(-0.5f, -0.5f), corner(-0.5f, 0.5f), corner(0.5f, 0.5f), corner(0.5f, -0.5f));
    return mesh;
}

// A star in two colours on a clear ground.
AssetPtr<Texture> Star() {
    Picture picture(128, 128);
    for (int y = 0; y < 128; ++y)
        for (int x = 0; x < 128; ++x) {
            Vec2 place = Vec2(x - 64, y - 64) / 60.0f;
            float reach = 0.62f + 0.3f * std::cos(5 * std::atan2(place.x, place.y));
            if (glm::dot(place, place) > reach * reach) continue;
            uint8_t* pixel = picture.At(x, y);
            pixel[0] = 255, pixel[1] = place.x < 0 ? 190 : 120, pixel[2] = 60, pixel[3] = 255;
        }
    return MakeAsset<Texture>(picture);
}

AssetPtr<Texture> Stripes() {
    Picture picture(16, 16);
    for (int y = 0; y < 16; ++y)
        for (int x = 0; x < 16; ++x) {
            uint8_t* pixel = picture.At(x, y);
            pixel[0] = pixel[1] = pixel[2] = (x + y) / 4 % 2 ? 255 : 0;
            pixel[3] = 255;
        }
    return MakeAsset<Texture>(picture);
}

void Fill(Object& cell, const std::string& name, const AssetPtr<Texture>& star,
          const AssetPtr<Texture>& stripes) {
    auto material = MakeAsset<Material>(Assets::Load<Shader>("shaders#" + name));
    const std::string& program = material->shader->program;
    bool isPicture = program.starts_with("image"), isRound = program.find("ROUND") != std::string::npos;
    bool isDecal = program.find("DECAL") != std::string::npos,
         isTwoTone = name == "tyre" || name == "ghost_tyre";
    if (!isPicture && !isDecal) material->SetColor(Color(0.95f, 0.55f, 0.25f, name == "color" ? 1 : 0.7f));
    if (name == "silhouette" || name == "overlay" || isDecal) material->SetColor(Color(0.3f, 0.6f, 0.9f));
    material->SetColor("_ColorDark", Color(0.35f, 0.3f, 0.5f));
    if (isPicture || isDecal) material->SetTexture(material->shader->texture, star);
    if (isTwoTone) material->SetTexture("_grip_texture", stripes);
    if (isTwoTone) material->SetTextureScale("_MainTex", {3, 3});

    Object& shape = Object::Create("Shape", &cell);
    if (name == "particle" || name == "smoke") {
        auto& particles = shape.Add<Particles>();
        particles.SetMaterials({material});
        particles.sizeMultiplier = 1.4f;
        particles.SetSeed(4);
        shape.transform.SetLocalEuler({-90, 0, 0});
        shape.transform.SetLocalPosition({0, -0.45f, 0});
        particles.Advance(3);
        return;
    }
    auto& renderer = shape.Add<MeshRenderer>();
    auto mesh = isPicture || isRound || name == "trail" || name == "skid" || name == "fade" ? Card() : Ball();
    mesh->FitBounds();
    renderer.SetMesh(mesh);
    renderer.castsShadows = false;
    if (!isDecal) return renderer.SetMaterials({material});

    renderer.SetMaterials({MakeAsset<Material>(Assets::Load<Shader>("shaders#paint"))});
    auto& projector = Object::Create("Sticker", &cell).Add<Projector>();
    projector.object->transform.SetLocalPosition({0, 0, -1});
    projector.SetMaterial(material);
    projector.size = 0.35f;
}

}

Object& BuildShaderBoard() {
    Properties::Global().SetColor("_ShadowColor", Color(0.6f, 0.65f, 0.78f));
    Properties::Global().SetColor("_HighLightColor", Color());
    Object& root = Object::Create("Shaders");
    auto& camera = Object::Create("Camera", &root).Add<Camera>();
    camera.background = Camera::Background::Color;
    camera.backgroundColor = Color(0.82f, 0.86f, 0.9f);
    camera.isOrthographic = true;
    camera.size = 4.6f;
    camera.object->transform.SetPosition({0, 0, -10});
    Object& sun = Object::Create("Sun", &root);
    sun.Add<Light>();
    sun.transform.SetEuler({40, 35, 0});

    auto star = Star(), stripes = Stripes();
    int index = 0;
    for (const std::string& asset : Assets::Names("shaders")) {
        std::string name = asset.substr(asset.find('#') + 1);
        const std::string& program = Assets::Load<Shader>(asset)->program;
        if (program.starts_with("effects") || program == "sky" || program == "text") continue;
        Object& cell = Object::Create(name, &root);
        cell.transform.SetLocalPosition({float(index % 5) - 2, 3.9f - float(index / 5) * 1.3f, 0});
        Fill(cell, name, star, stripes);
        auto& label = Object::Create("Name", &cell).Add<Text3D>();
        label.object->transform.SetLocalPosition({0, -0.6f, -1});
        label.object->transform.SetLocalScale(0.16f);
        label.SetColor(Color(0.2f, 0.25f, 0.35f));
        std::ranges::replace(name, '_', ' ');
        label.SetText(name);
        ++index;
    }
    return root;
}
