#pragma once
#include "engine/physics/colliders/Collider.h"
#include "engine/render/Mesh.h"

// As the triangles of meshes lie, for scenery. Bodies and triggers take their convex hull, as others may on
// demand.
class MeshCollider : public Collider {
public:
    // In place of what the object shows.
    void SetMesh(AssetPtr<Mesh> mesh) { SetMeshes({std::move(mesh)}); }
    void SetMeshes(std::vector<AssetPtr<Mesh>> newMeshes);

protected:
    std::unique_ptr<ColliderShape> MakeShape(const Vec3& scale) const override;

private:
    std::vector<AssetPtr<Mesh>> meshes;
    bool isConvex = false;

    SCENE_FIELDS(meshes, isConvex)
};
