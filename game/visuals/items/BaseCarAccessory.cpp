#include "game/visuals/items/BaseCarAccessory.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Object.h"
#include "game/visuals/cars/CarMaterialNames.h"

REGISTER_COMPONENT(BaseCarAccessory);

float BaseCarAccessory::Height() const {
    return _renderes.empty() || !_renderes[0] ? 0 : _renderes[0]->WorldBounds().Size().y;
}

void BaseCarAccessory::SetMaterials(const AssetPtr<Material>& carBodyMaterial,
                                    const AssetPtr<Material>& carDetailMaterial) {
    for (auto& renderer : _renderes) {
        auto materials = renderer->SharedMaterials();
        for (auto& material : materials)
            if (CarMaterialNames::IsBody(material))
                material = carBodyMaterial;
            else if (CarMaterialNames::IsDetails(material))
                material = carDetailMaterial;
        renderer->SetMaterials(materials);
    }
}

void BaseCarAccessory::FindRenderes() {
    auto all = object->GetAllInChildren<Renderer>(true);
    _renderes.assign(all.begin(), all.end());
}
