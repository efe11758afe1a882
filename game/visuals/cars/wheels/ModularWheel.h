#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class Material;
class Mesh;
class MeshRenderer;
class SkinnedRenderer;
class Texture;
class WheelInventoryItem;

// A wheel of a car: a tyre that fits itself around any rim.
class ModularWheel : public Component {
public:
    Ref<Object> rim, rimParent;
    Ref<SkinnedRenderer> skinnedMeshRenderer; // the tyre
    AssetPtr<Material> sharedTireMaterial;

    void LoadFromAsset(const WheelInventoryItem& wheelData);
    void ChangeTireColorsAndTexture(const Color& baseColor, const Color& gripColor,
                                    const AssetPtr<Texture>& gripPattern);
    void ChangeRimMesh(const AssetPtr<Mesh>& newRim);
    // 0 to 1.
    void ChangeRimSize(float newSize);
    // As large as the mesh of another object.
    void ScaleWheel(const Object& templateWheel);
    void SetWheelmaterial(const AssetPtr<Material>& newWheelMaterial);
    // The whole wheel in one material.
    void SetOverrideMaterial(const AssetPtr<Material>& material);

    // Of the wheel in a car's slot, in the car's own units.
    static float RadiusIn(const Object& slot);
    AssetPtr<Mesh> GetRimMesh();
    float GetRimSize() const { return rimSize; }
    // The one that shows now.
    MeshRenderer& RimRenderer();

private:
    AssetPtr<Material> tireMaterial;
    float rimSize = 0.7f;

    SCENE_FIELDS(rim, rimParent, skinnedMeshRenderer, sharedTireMaterial, rimSize)
};
