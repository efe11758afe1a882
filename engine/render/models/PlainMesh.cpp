#include "engine/render/models/PlainMesh.h"
#include <GLES3/gl3.h>

void PlainMesh::Send(const std::vector<PlainVertex>& corners, const std::vector<uint32_t>& triangles) {
    SetAttribute(0, 3, GL_FLOAT, sizeof(PlainVertex), offsetof(PlainVertex, position));
    SetAttribute(1, 4, GL_SHORT, sizeof(PlainVertex), offsetof(PlainVertex, normal));
    SetAttribute(5, 4, GL_UNSIGNED_BYTE, sizeof(PlainVertex), offsetof(PlainVertex, color));
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(corners.size() * sizeof(PlainVertex)), corners.data(),
                 GL_STATIC_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(triangles.size() * sizeof(uint32_t)), triangles.data(),
                 GL_STATIC_DRAW);
}

void PlainMesh::Note(const Bounds& own, uint32_t indexCount) {
    if (parts.empty()) BeginPart(), bounds = own;
    bounds.Include(own);
    parts[0].count += indexCount;
}
