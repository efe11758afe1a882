#include "game/race/car/Skidmarks.h"
#include "engine/render/MeshRenderer.h"
#include <glm/geometric.hpp>

REGISTER_COMPONENT(Skidmarks);

static constexpr float GROUND_OFFSET = 0.1f; // that they do not flicker
static constexpr float MIN_SQR_DISTANCE = 0.04f, MOST_SQR_DISTANCE = 10 * MIN_SQR_DISTANCE;
static constexpr float Everywhere = 5000;

void Skidmarks::OnCreated() {
    GetTransform().SetPosition(Vec3(0));
    GetTransform().SetRotation(NoRotation);
    ResetSkitmark();
}

void Skidmarks::ResetSkitmark() {
    skidmarks.assign(MAX_MARKS, {});
    markIndex = 0;
    marksMesh = MakeAsset<Mesh>();
    marksMesh->parts = {{0, 0}};
    marksMesh->bounds.extents = Vec3(Everywhere);

    auto* renderer = Get<MeshRenderer>();
    if (!renderer) renderer = &object->Add<MeshRenderer>();
    renderer->castsShadows = false;
    renderer->SetMesh(marksMesh);
    renderer->SetMaterials({skidmarksMaterial});
}

int Skidmarks::AddSkidMark(const Vec3& position, const Vec3& normal, float opacity, int lastIndex) {
    return AddSkidMark(position, normal, opacity, _skidColor, MarkSection().Width, lastIndex);
}

int Skidmarks::AddSkidMark(const Vec3& position, const Vec3& normal, float opacity, const Color& color,
                           float width, int lastIndex) {
    if (opacity < 0) return -1;
    return AddSkidMark(position, normal, Color32(color.WithAlpha(color.a * std::min(opacity, 1.0f))), width,
                       lastIndex);
}

int Skidmarks::AddSkidMark(const Vec3& position, const Vec3& normal, Color32 color, float width,
                           int lastIndex) {
    if (color.a == 0) return -1;
    Vec3 place = position + normal * GROUND_OFFSET, way(0);
    if (lastIndex >= 0) {
        way = place - skidmarks.at(size_t(lastIndex)).Pos;
        float distance = glm::dot(way, way);
        if (distance < MIN_SQR_DISTANCE) return lastIndex;
        if (distance > MOST_SQR_DISTANCE) lastIndex = -1;
    }
    MarkSection& section = skidmarks[size_t(markIndex)];
    section = {.Pos = place, .Normal = normal, .Colour = color, .Width = width, .LastIndex = lastIndex};
    if (lastIndex >= 0) {
        MarkSection& last = skidmarks[size_t(lastIndex)];
        Vec3 side = Normalized(glm::cross(way, normal));
        section.Posl = place + side * width / 2.0f;
        section.Posr = place - side * width / 2.0f;
        // A strip's first section learns its direction only now.
        if (last.LastIndex == -1) {
            last.Posl = last.Pos + side * last.Width / 2.0f;
            last.Posr = last.Pos - side * last.Width / 2.0f;
        }
    }
    UpdateSkidmarksMesh(markIndex);
    return std::exchange(markIndex, (markIndex + 1) % MAX_MARKS);
}

// Few races leave as many marks as there may be.
void Skidmarks::AddRoom() {
    constexpr uint32_t Marks = 256;
    auto first = uint32_t(marksMesh->vertices.size()), end = first + 4 * Marks;
    marksMesh->vertices.resize(end);
    for (; first < end; first += 4)
        for (uint32_t corner : {0, 2, 1, 2, 3, 1}) marksMesh->indices.push_back(first + corner);
    marksMesh->Changed();
}

void Skidmarks::UpdateSkidmarksMesh(int index) {
    const MarkSection& section = skidmarks[size_t(index)];
    if (section.LastIndex < 0) return;
    const MarkSection& last = skidmarks[size_t(section.LastIndex)];
    size_t first = size_t(index) * 4;
    while (first >= marksMesh->vertices.size()) AddRoom();
    Vertex* corners = &marksMesh->vertices[first];
    corners[0] = {.position = last.Posl, .normal = last.Normal, .uv = {0, 0}, .color = last.Colour};
    corners[1] = {.position = last.Posr, .normal = last.Normal, .uv = {1, 0}, .color = last.Colour};
    corners[2] = {.position = section.Posl, .normal = section.Normal, .uv = {0, 1}, .color = section.Colour};
    corners[3] = {.position = section.Posr, .normal = section.Normal, .uv = {1, 1}, .color = section.Colour};
    marksMesh->VerticesChanged(first, 4);
    // What was never written is not drawn.
    uint32_t& drawn = marksMesh->parts[0].count;
    drawn = std::max(drawn, 6 * uint32_t(index + 1));
}
