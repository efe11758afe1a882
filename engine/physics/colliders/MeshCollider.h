#pragma once
#include "engine/physics/colliders/Collider.h"
#include "engine/render/Mesh.h"

// As the triangles of a mesh lie, for scenery. Bodies and triggers take its convex hull, as others may on
// demand.
class MeshCollider : public Collider {
public:
    // What the object shows, until another one is set.
    AssetPtr<Mesh> GetMesh() const;
    void SetMesh(AssetPtr<Mesh> newMesh);

protected:
    std::unique_ptr<ColliderShape> MakeShape(const Vec3& scale) const override;

private:
    AssetPtr<Mesh> mesh;
    bool isConvex = false;

    SCENE_FIELDS(mesh, isConvex)
};
