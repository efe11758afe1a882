#include "game/visuals/GetRandomNightColor.h"
#include "engine/core/math/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Object.h"
#include "game/visuals/cars/CarMaterialNames.h"

REGISTER_COMPONENT(GetRandomNightColor);

void GetRandomNightColor::OnStarted() {
    auto* renderer = Get<MeshRenderer>();
    if (!renderer || nightCarColors.empty()) return;
    Renderer::Materials materials = renderer->SharedMaterials();
    for (auto& material : materials)
        if (CarMaterialNames::IsBody(material)) material = Random::Of(nightCarColors);
    renderer->SetMaterials(std::move(materials));
}
