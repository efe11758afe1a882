#include "engine/render/models/Model.h"
#include "engine/render/Mesh.h"
#include "engine/scene/SceneClass.h"
#include <cmath>
#include <glm/geometric.hpp>

REGISTER_ASSET(Model);

Skin Model::Build() const {
    Skin skin;
    auto add = [&](auto& pieces) {
        for (auto piece : pieces) {
            piece.isSmooth |= isSmooth;
            piece.Place(piece.Build(), skin);
        }
    };
    add(hulls), add(boxes), add(turned), add(tubes), add(plates);
    if (turn == Vec3(0)) return skin;
    Skin turnedSkin;
    turnedSkin.Add(skin, glm::mat4_cast(Euler(turn)));
    return turnedSkin;
}

void Model::MakeTyre(Mesh& mesh) const {
    std::vector<Vec3>& closed = mesh.blendShapes.emplace_back();
    for (Vertex& vertex : mesh.vertices) {
        Vec3 fromAxis(0, vertex.position.y, vertex.position.z);
        bool isAtHole = glm::length(fromAxis) < tyre->hole * 1.01f,
             isTread = !isAtHole && std::abs(vertex.normal.x) < 0.1f;
        closed.push_back(isAtHole ? -fromAxis : Vec3(0));
        float around = std::atan2(fromAxis.z, fromAxis.y) / (2 * Pi) * float(tyre->pattern);
        vertex.uv = isTread ? Vec2(vertex.position.x > 0 ? 1 : 0.25f, around) : Vec2(0.125f, 0);
    }
}

AssetPtr<Mesh> Model::ToMesh() const {
    auto mesh = MakeAsset<Mesh>();
    Build().AddTo(*mesh);
    if (areSheetsApart) mesh->BeginPart();
    for (const Sheet& sheet : sheets) sheet.AddTo(*mesh);
    for (Vertex& vertex : mesh->vertices) {
        if (shade > 0 && vertex.position.y < shade)
            vertex.color = Lerp(vertex.color, Color(0, 0, 0, 1), 0.3f * (1 - vertex.position.y / shade));
        if (fade > 0) vertex.color.a = uint8_t(float(vertex.color.a) * Clamp01(1 - vertex.position.z / fade));
        if (seats.y > 0) vertex.uv2 = Vec2(vertex.position.z, vertex.position.y) - seats;
        vertex.position *= scale;
    }
    if (tyre) MakeTyre(*mesh);
    for (const Bend& bend : bends) {
        auto& moves = mesh->blendShapes.emplace_back();
        for (const Vertex& vertex : mesh->vertices) {
            float share = Clamp01(InverseLerp(bend.from, bend.to, glm::dot(vertex.position, bend.along)));
            moves.push_back(bend.move * share * share);
        }
    }
    mesh->FitBounds();
    return mesh;
}
