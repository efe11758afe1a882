#pragma once
#include "engine/scene/Component.h"
#include "game/visuals/decals/Decal.h"

class Material;
class Projector;

// Shows decals on one side of a car.
class DecalProjector : public Component {
public:
    Decal::DecalPlacement placement = Decal::DecalPlacement::TOP;

    Projector& GetProjector();
    void SetDecal(const AssetPtr<Decal>& decal);
    // Also for decals in their own colours, which don't show it.
    void SetDecal(const AssetPtr<Decal>& decal, const Color& c);
    // For makers of decals: shows the projector as it is.
    void SetDecalEditor(const AssetPtr<Decal>& decal);
    void SetGhost();
    // Paints on this layer alone.
    void SetToLayer(int newLayer);
    void DisableDecal();
    void ScaleBy(float scale);
    void ResetMaterial() { _m = nullptr; }

private:
    Ref<Projector> _projector;
    AssetPtr<Material> _m; // its own
    bool isFullColor = false;

    SCENE_FIELDS(placement)
};
