#include "engine/render/Mesh.h"
#include "engine/files/BinaryReader.h"
#include "engine/files/MappedFile.h"
#include "engine/scene/SceneClass.h"
#include "engine/scene/assets/Assets.h"
#include <GLES3/gl3.h>
#include <algorithm>
#include <atomic>
#include <cmath>

Color32::Color32(const Color& color) {
    auto byte = [](float value) { return uint8_t(std::lround(Clamp01(value) * 255)); };
    r = byte(color.r), g = byte(color.g), b = byte(color.b), a = byte(color.a);
}

REGISTER_ASSET(Mesh);

std::string Mesh::ToBytes() const {
    BinaryWriter writer;
    writer.PutArray(vertices);
    writer.PutArray(indices);
    writer.PutArray(parts);
    writer.PutList(blendShapes, [&](auto& moves) { writer.PutArray(moves); });
    return writer.Bytes();
}

std::shared_ptr<Asset> Mesh::Load(const std::string& name) {
    MappedFile file(Assets::BakedPath(name));
    BinaryReader reader(file.Bytes());
    auto mesh = std::make_shared<Mesh>();
    mesh->vertices = reader.TakeArray<Vertex>();
    mesh->indices = reader.TakeArray<uint32_t>();
    mesh->parts = reader.TakeArray<Part>();
    mesh->blendShapes = reader.TakeList([&] { return reader.TakeArray<Vec3>(); });
    mesh->FitBounds();
    return mesh;
}

AssetPtr<Mesh> Mesh::Copy() const {
    auto copy = MakeAsset<Mesh>();
    copy->name = name;
    copy->vertices = vertices;
    copy->indices = indices;
    copy->parts = parts;
    copy->blendShapes = blendShapes;
    copy->bounds = bounds;
    return copy;
}

const Mesh& Mesh::WholePicture() {
    static const Mesh& whole = *[] {
        auto* mesh = new Mesh;
        auto corner = [](float x, float y) { return Vertex{.position = {x, y, 0}}; };
        mesh->AddQuad(corner(-1, -1), corner(-1, 1), corner(1, 1), corner(1, -1));
        return mesh;
    }();
    return whole;
}

void Mesh::Clear() {
    vertices.clear();
    indices.clear();
    parts.clear();
    Changed();
}

void Mesh::AddTriangle(uint32_t a, uint32_t b, uint32_t c) {
    if (parts.empty()) BeginPart();
    for (uint32_t index : {a, b, c}) indices.push_back(index);
    parts.back().count += 3;
}

void Mesh::AddQuad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d) {
    auto first = uint32_t(vertices.size());
    vertices.insert(vertices.end(), {a, b, c, d});
    AddTriangle(first, first + 1, first + 2);
    AddTriangle(first, first + 2, first + 3);
}

void Mesh::FitBounds() {
    Vec3 min(0), max(0);
    if (!vertices.empty()) min = max = vertices[0].position;
    for (const Vertex& vertex : vertices) {
        min = glm::min(min, vertex.position);
        max = glm::max(max, vertex.position);
    }
    bounds = BoundsOf(min, max);
}

void Mesh::AddTriangles(std::vector<Vec3>& points, std::vector<int>& corners) const {
    for (uint32_t index : indices) corners.push_back(int(points.size() + index));
    for (const Vertex& vertex : vertices) points.push_back(vertex.position);
}

void Mesh::VerticesChanged(size_t first, size_t count) {
    static std::atomic<uint64_t> latest = 0;
    version = ++latest;
    bool isNone = changedFrom == changedTo;
    size_t end = count > vertices.size() ? std::numeric_limits<size_t>::max() : first + count;
    changedFrom = isNone ? first : std::min(changedFrom, first);
    changedTo = isNone ? end : std::max(changedTo, end);
}

void Mesh::SetAttribute(uint32_t index, int size, uint32_t type, size_t stride, size_t offset) {
    glEnableVertexAttribArray(index);
    glVertexAttribPointer(index, size, type, type != GL_FLOAT, GLsizei(stride),
                          reinterpret_cast<const void*>(offset));
}

void Mesh::FreeMemory() const {
    for (GpuObject* object : {&array, &vertexBuffer, &indexBuffer}) object->Free();
}

bool Mesh::BindBuffers() const {
    NoteShown();
    bool isNew = array.Make();
    glBindVertexArray(array.Id());
    if (!isNew) return false;
    vertexBuffer.Make();
    indexBuffer.Make();
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer.Id());
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer.Id());
    return true;
}

void Mesh::Bind() const {
    if (BindBuffers()) {
        vertexCapacity = 0;
        indicesChanged = true;
        auto set = [](GLuint index, int size, GLenum type, size_t offset) {
            SetAttribute(index, size, type, sizeof(Vertex), offset);
        };
        set(0, 3, GL_FLOAT, offsetof(Vertex, position));
        set(1, 3, GL_FLOAT, offsetof(Vertex, normal));
        set(2, 2, GL_FLOAT, offsetof(Vertex, uv));
        set(3, 2, GL_FLOAT, offsetof(Vertex, uv1));
        set(4, 2, GL_FLOAT, offsetof(Vertex, uv2));
        set(5, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
    }
    size_t from = changedFrom, to = std::min(changedTo, vertices.size());
    changedFrom = changedTo = 0;
    bool isAll = vertexCapacity < vertices.size() || (from == 0 && to == vertices.size());
    if (isAll || from < to) {
        glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer.Id());
        if (isAll) {
            // New memory, so that the chip may still read the old one.
            glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(Vertex)), vertices.data(),
                         GL_STATIC_DRAW);
            vertexCapacity = vertices.size();
        } else {
            glBufferSubData(GL_ARRAY_BUFFER, GLintptr(from * sizeof(Vertex)),
                            GLsizeiptr((to - from) * sizeof(Vertex)), &vertices[from]);
        }
    }
    if (!indicesChanged) return;
    indicesChanged = false;
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * sizeof(uint32_t)), indices.data(),
                 GL_STATIC_DRAW);
}
