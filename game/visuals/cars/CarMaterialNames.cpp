#include "game/visuals/cars/CarMaterialNames.h"
#include "engine/core/text/Culture.h"

bool CarMaterialNames::HasLower(const AssetPtr<Material>& material, std::string_view part) {
    return material && Culture::Invariant().ToLower(material->name).find(part) != std::string::npos;
}
