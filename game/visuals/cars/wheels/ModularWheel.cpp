#include "game/visuals/cars/wheels/ModularWheel.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/scene/Object.h"
#include "game/visuals/items/InventoryItems.h"

REGISTER_COMPONENT(ModularWheel);

void ModularWheel::LoadFromAsset(const WheelInventoryItem& wheelData) {
    ChangeTireColorsAndTexture(wheelData.wheelBaseColor, wheelData.wheelGripColor, wheelData.gripPattern);
    ChangeRimMesh(wheelData.rim.LoadNow());
    ChangeRimSize(wheelData.rim_size);
}

void ModularWheel::ChangeTireColorsAndTexture(const Color& baseColor, const Color& gripColor,
                                              const AssetPtr<Texture>& gripPattern) {
    if (!tireMaterial) SetWheelmaterial(sharedTireMaterial->Copy());
    tireMaterial->SetColor("_base_color", baseColor);
    tireMaterial->SetColor("_grip_color", gripColor);
    tireMaterial->SetTexture("_grip_texture", gripPattern);
    tireMaterial->SetTexture("_MainTexDark", gripPattern);
}

MeshRenderer& ModularWheel::RimRenderer() {
    if (!rim) rim = &rimParent->Child(0);
    return *rim->Get<MeshRenderer>();
}

void ModularWheel::ChangeRimMesh(const AssetPtr<Mesh>& newRim) { RimRenderer().SetMesh(newRim); }
AssetPtr<Mesh> ModularWheel::GetRimMesh() { return RimRenderer().SharedMesh(); }

void ModularWheel::ChangeRimSize(float newSize) {
    skinnedMeshRenderer->SetBlendShape(0, 100 - newSize * 100);
    rimParent->transform.SetLocalScale(Lerp(0.0f, 1.3f, newSize));
    rimSize = newSize;
}

void ModularWheel::ScaleWheel(const Object& templateWheel) {
    Vec3 wanted = templateWheel.Get<MeshRenderer>()->MeshBounds().Size();
    GetTransform().SetLocalScale(wanted / skinnedMeshRenderer->MeshBounds().Size());
}

float ModularWheel::RadiusIn(const Object& slot) {
    const Object& wheel = slot.Child(0);
    return wheel.Get<ModularWheel>()->skinnedMeshRenderer->MeshBounds().extents.y *
           wheel.transform.LocalScale().y * slot.transform.LocalScale().y;
}

void ModularWheel::SetWheelmaterial(const AssetPtr<Material>& newWheelMaterial) {
    tireMaterial = newWheelMaterial;
    skinnedMeshRenderer->SetMaterial(newWheelMaterial);
}

void ModularWheel::SetOverrideMaterial(const AssetPtr<Material>& material) {
    for (MeshRenderer* renderer : {static_cast<MeshRenderer*>(skinnedMeshRenderer.Get()), &RimRenderer()})
        renderer->SetMaterials(Renderer::Materials(renderer->SharedMaterials().size(), material));
}
