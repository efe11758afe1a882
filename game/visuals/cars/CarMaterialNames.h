#pragma once
#include "engine/render/Material.h"

// By parts of their names one knows what the materials of cars are put on.
namespace CarMaterialNames {

inline bool Has(const AssetPtr<Material>& material, std::string_view part) {
    return material && material->name.find(part) != std::string::npos;
}
inline bool IsBody(const AssetPtr<Material>& material) { return Has(material, "CarColor"); }
inline bool IsDetails(const AssetPtr<Material>& material) { return Has(material, "Details"); }
inline bool IsGlass(const AssetPtr<Material>& material) { return Has(material, "Glass"); }
// Written in any case.
bool HasLower(const AssetPtr<Material>& material, std::string_view part);

}
