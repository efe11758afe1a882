#pragma once
#include "engine/render/Mesh.h"
#include <functional>
#include <map>

class Material;
class Object;

// Gathers what stands still in a few meshes, each for one square of the ground: what is out of sight is not
// drawn, and lamps reach only what is near them.
class MeshGrid {
public:
    explicit MeshGrid(float cellSize = 30) : cellSize(cellSize) {}

    bool castsShadows = true;

    void AddFace(const std::vector<Vec3>& corners, const Color& color);
    // One part of it, if it has that, without its undersides. Each face gets the colour that is given for its
    // own.
    void Add(const Mesh& mesh, size_t part, const Mat4& place,
             const std::function<Color(const Color&)>& colorFor);
    // Makes objects below the parent that show all this, if there is a material; all places are the world's.
    // With a tag one of them is solid, and returned. The grid is empty then.
    Object* Place(Object& parent, const AssetPtr<Material>& material, const std::string& tag = "");

private:
    // One growing mesh would be copied again and again.
    using Chunks = std::vector<AssetPtr<Mesh>>;

    // Where so many vertices find room.
    Mesh& RoomAt(const Vec3& place, size_t vertices);
    static AssetPtr<Mesh> Joined(const Chunks& chunks);

    float cellSize;
    std::map<std::pair<int, int>, Chunks> cells;
};
