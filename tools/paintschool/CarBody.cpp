#include "tools/paintschool/CarBody.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Assets.h"
#include "engine/scene/assets/Template.h"
#include "tools/paintschool/Chance.h"
#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/vector_relational.hpp>

Vec3 ToLight(const Vec3& color) { return glm::pow(color, Vec3(2.2f)); }

static CarBody::Stuff StuffOf(const std::string& material, float finish) {
    using enum CarBody::Stuff;
    if (material.find("CarColor") != material.npos) return Paint;
    if (material.find("Glass") != material.npos) return Glass;
    if (material.find("wheels") != material.npos) return Matt;
    constexpr CarBody::Stuff Finishes[] = {Gloss, Gloss, Matt, Metal, Lamp};
    return Finishes[std::clamp(int(finish + 0.5f), 0, 4)];
}

static void Add(CarBody& body, MeshRenderer& renderer) {
    const Mesh* mesh = renderer.SharedMesh().Get();
    if (!mesh) return;
    const Mat4& matrix = renderer.GetTransform().Matrix();
    auto first = uint32_t(body.corners.size());
    for (const Vertex& vertex : mesh->vertices)
        body.corners.push_back(
            {Vec3(matrix * Vec4(vertex.position, 1)), Normalized(Vec3(matrix * Vec4(vertex.normal, 0)))});
    for (size_t part = 0; part < mesh->parts.size(); ++part) {
        const auto& materials = renderer.SharedMaterials();
        if (materials.empty()) continue;
        const std::string& material = materials[std::min(part, materials.size() - 1)]->name;
        for (uint32_t i = mesh->parts[part].first; i < mesh->parts[part].first + mesh->parts[part].count;
             i += 3) {
            const Vertex& vertex = mesh->vertices[mesh->indices[i]];
            CarBody::Stuff stuff = StuffOf(material, vertex.uv1.x);
            Vec3 color = ToLight(Vec3(Vec4(Color(vertex.color))));
            if (stuff == CarBody::Stuff::Paint)
                color = Vec3(vertex.uv.x > 0.5f && vertex.uv.x < 0.75f ? 0.3f : 1);
            if (material.find("wheels") != material.npos) color = Vec3(0.02f);
            body.facets.push_back(
                {{first + mesh->indices[i], first + mesh->indices[i + 1], first + mesh->indices[i + 2]},
                 stuff,
                 color});
        }
    }
}

CarBody CarBody::Load(const std::string& type) {
    CarBody body;
    Object& car = Assets::Load<Template>("cars/" + type)->Instantiate();
    Loop::Frame(0.1);
    for (MeshRenderer* renderer : car.GetAllInChildren<MeshRenderer>(false))
        if (renderer->IsEnabled()) Add(body, *renderer);
    car.DestroyNow();
    return body;
}

CarBody CarBody::Varied(Chance& chance) const {
    CarBody varied = *this;
    const Vec3 size = chance.Between({0.92f, 0.82f, 0.92f}, {1.12f, 1.08f, 1.25f});
    // How much the sides lean in towards the roof, and the body sinks towards its ends.
    const float lean = chance.Between(-0.03f, 0.1f), sink = chance.Between(-0.01f, 0.025f);
    const Vec3 swell = chance.Between(Vec3(-0.25f), Vec3(0.25f)), waves = chance.Between(Vec3(0.8f), Vec3(3));
    for (Corner& corner : varied.corners) {
        Vec3 place = corner.place * size;
        float z = place.z;
        place.x *= 1 - lean * std::max(place.y - 0.7f, 0.0f);
        place.y *= 1 - sink * z * z;
        // Rounder or hollower faces mirror other parts of the surroundings.
        Vec3 turn = swell * Vec3(std::sin(place.y * waves.x * 2), std::sin(z * waves.y),
                                 std::sin(place.y * waves.z * 3 + z));
        corner = {place, Normalized(corner.outwards / size + Vec3(0, lean * std::abs(corner.outwards.x), 0) +
                                    turn * 0.5f)};
    }
    // Without stripes and panels of another colour. Were these common, any spot of colour would count as the
    // paint.
    const bool isPlain = chance.Happens(0.95f);
    const float cladding = chance.Happens(0.25f) ? chance.Between(0.25f, 0.5f) : 0;
    const float roof = chance.Happens(0.07f) ? 0.9f * size.y * 1.45f : 100;
    const Vec3 glass = ToLight(Vec3(chance.Between(0.02f, 0.3f)));
    // As the game has it, chrome or black, or painted in a colour that must not be taken for the car's.
    const bool isTrimPainted = chance.Happens(0.5f), isTrimOwn = !isTrimPainted && chance.Happens(0.5f),
               areLampsPainted = isTrimPainted && chance.Happens(0.7f);
    const Vec3 trim = ToLight(!isTrimPainted         ? Vec3(chance.Happens(0.3f) ? chance.Between(0.05f, 0.3f)
                                                                                 : chance.Between(0.5f, 0.85f))
                              : chance.Happens(0.6f) ? chance.Between({0.8f, 0.6f, 0.05f}, {1, 0.85f, 0.4f})
                                                     : chance.Between(Vec3(0), Vec3(1)));
    // Signs, stickers and number plates.
    const Vec3 sign = chance.Between({-0.8f, 0.3f, -2.2f}, {0.8f, 1.1f, 2.2f});
    const Vec3 reach = chance.Happens(0.45f) ? chance.Between(Vec3(0.1f), Vec3(0.5f)) : Vec3(0);
    const Vec3 signColor =
        ToLight(chance.Happens(0.5f) ? chance.Between({0.8f, 0.6f, 0.05f}, {1, 0.85f, 0.4f})
                                     : chance.Between(Vec3(0), Vec3(1)));
    for (Facet& facet : varied.facets) {
        Vec3 middle = (varied.corners[facet.corners[0]].place + varied.corners[facet.corners[1]].place +
                       varied.corners[facet.corners[2]].place) /
                      3.0f;
        if (facet.stuff == Stuff::Gloss && isPlain) facet = {facet.corners, Stuff::Paint, Vec3(1)};
        if (facet.stuff == Stuff::Paint && (middle.y < cladding || middle.y > roof)) {
            facet.stuff = middle.y > roof ? Stuff::Gloss : Stuff::Matt;
            facet.color = Vec3(0.015f);
        }
        if (facet.stuff == Stuff::Glass) facet.color = glass;
        if (facet.stuff == Stuff::Lamp && areLampsPainted) facet = {facet.corners, Stuff::Gloss, trim};
        if (facet.stuff == Stuff::Metal && !isTrimOwn)
            facet = {facet.corners, isTrimPainted ? Stuff::Gloss : Stuff::Metal, trim};
        if (facet.stuff != Stuff::Glass && glm::all(glm::lessThan(glm::abs(middle - sign), reach)))
            facet = {facet.corners, Stuff::Gloss, signColor};
    }
    return varied;
}
