#pragma once
#include "engine/render/models/MergedMesh.h"
#include <map>
#include <span>

class Material;
class Object;

// Gathers what stands still in a few meshes, each for one square of the ground: what is out of sight is not
// drawn, and lamps reach only what is near them.
class MeshGrid {
public:
    explicit MeshGrid(float cellSize = 30) : cellSize(cellSize) {}

    bool castsShadows = true;

    void AddFace(std::span<const Vec3> corners, const Color& color);
    // See MergedMesh. A grid holds these or faces.
    void Add(const AssetPtr<Mesh>& mesh, size_t part, const Mat4& place,
             const std::function<Color(const Color&)>& colorFor);
    // Makes objects below the parent that show all this, if there is a material; all places are the world's.
    // With a tag one of them is solid, and returned. The grid is empty then.
    Object* Place(Object& parent, const AssetPtr<Material>& material, const std::string& tag = "");

private:
    template <class T> T& At(const Vec3& place);

    float cellSize;
    std::map<std::pair<int, int>, AssetPtr<Mesh>> cells;
};
