#pragma once
#include "engine/render/Mesh.h"
#include <glm/gtc/type_precision.hpp>

// Stands still and has no texture, so that it takes less than half the memory. It does not fill the lists of
// other meshes but its own.
class PlainMesh : public Mesh {
protected:
    struct PlainVertex {
        Vec3 position;
        glm::i16vec4 normal;
        Color32 color;
    };

    static glm::i16vec4 Packed(const Vec3& normal) { return glm::i16vec4(normal * 32767.0f, 0); }
    // To the buffers that are bound.
    static void Send(const std::vector<PlainVertex>& corners, const std::vector<uint32_t>& triangles);
    // The bounds and the number of indices, which must be known before it is sent.
    void Note(const Bounds& own, uint32_t indexCount);
};
