#pragma once
#include "engine/core/math/Color.h"
#include "engine/render/gpu/GpuObject.h"
#include "engine/render/gpu/Refillable.h"
#include "engine/scene/assets/Asset.h"
#include <limits>

struct Color32 {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    Color32() = default;
    Color32(const Color& color);
    operator Color() const { return Color(Vec4(r, g, b, a) / 255.0f); }
};

// Front sides run clockwise: the normal of a triangle is cross(b - a, c - a).
struct Vertex {
    Vec3 position{0, 0, 0}, normal{0, 0, 0};
    Vec2 uv{0, 0}, uv1{0, 0}, uv2{0, 0};
    Color32 color;
};

// Triangles that can be drawn. Fill the lists, then say what has changed; it is sent when it is next drawn.
class Mesh : public Asset, public Refillable {
public:
    // Indices drawn in one material.
    struct Part {
        uint32_t first = 0, count = 0;
    };

    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    // One for each material slot of a renderer.
    std::vector<Part> parts;
    // How far each vertex moves when a shape is at its full weight.
    std::vector<std::vector<Vec3>> blendShapes;
    Bounds bounds;

    Mesh() = default;
    AssetPtr<Mesh> Copy() const;
    // What the build has made of a model in assets/models: "models/cars/pebble#body".
    static std::shared_ptr<Asset> Load(const std::string& name);
    std::string ToBytes() const;
    // From corner to corner of a picture, -1 to 1.
    static const Mesh& WholePicture();

    void Clear();
    // Adds four corners, in order around the front, and their two triangles to the last part.
    void AddQuad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d);
    // Later indices belong to a new part.
    void BeginPart() { parts.push_back({uint32_t(indices.size()), 0}); }
    void AddTriangle(uint32_t a, uint32_t b, uint32_t c);
    void FitBounds();
    // For whoever wants its shape alone: three numbers of points for each triangle.
    virtual void AddTriangles(std::vector<Vec3>& points, std::vector<int>& corners) const;

    void Changed() { VerticesChanged(), indicesChanged = true; }
    void VerticesChanged(size_t first = 0, size_t count = std::numeric_limits<size_t>::max());
    // Another one after each change.
    uint64_t Version() const { return version; }

    // For drawing.
    virtual void Bind() const;

protected:
    // True when they are new, and empty.
    bool BindBuffers() const;
    void FreeMemory() const override;
    // One input of the shaders; whole numbers stand for 0 to 1 or -1 to 1.
    static void SetAttribute(uint32_t index, int size, uint32_t type, size_t stride, size_t offset);

private:
    mutable GpuObject array{GpuObject::Kind::VertexArray}, vertexBuffer{GpuObject::Kind::Buffer},
        indexBuffer{GpuObject::Kind::Buffer};
    uint64_t version = 0;
    mutable size_t vertexCapacity = 0, changedFrom = 0, changedTo = 0;
    mutable bool indicesChanged = true;
};
