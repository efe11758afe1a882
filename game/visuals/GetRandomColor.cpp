#include "game/visuals/GetRandomColor.h"
#include "engine/core/math/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/pictures/Texture.h"
#include "engine/scene/Object.h"
#include "game/core/MVManagers.h"
#include "game/data/colors/CarColor.h"
#include "game/data/colors/ColorExtension.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/races/CurrentRace.h"
#include "game/visuals/cars/CarMaterialNames.h"

REGISTER_COMPONENT(GetRandomColor);

void GetRandomColor::OnStarted() {
    commonValue = value;
    commonHueOffset = hueOffset;
    commonSaturation = saturation;
    SetUpMaterial();
    UpdateMaterialSettings();
}

void GetRandomColor::SetUpMaterial() {
    auto* meshRenderer = Get<MeshRenderer>();
    if (!meshRenderer || !CarColorWhite) return;
    materialToUse = CarColorWhite->Copy();
    Renderer::Materials materials = meshRenderer->SharedMaterials();
    for (auto& material : materials)
        if (CarMaterialNames::IsBody(material)) material = materialToUse;
    meshRenderer->SetMaterials(std::move(materials));
}

Color GetRandomColor::PickColor() const {
    if (limitedColors.empty() && !MVManagers::instance) return predeterminedTint; // the scene is run alone
    return Random::Of(limitedColors.empty() ? MVManagers::instance->colorHandler->carColors : limitedColors)
        ->color;
}

void GetRandomColor::UpdateMaterialSettings() {
    using namespace ColorExtension;
    usedTint = hasPredeterminedTint ? predeterminedTint : PickColor();
    if (adjustColor) {
        usedTint = SetV(usedTint, commonValue);
        usedTint = SetH(usedTint, GetH(usedTint) + commonHueOffset);
        usedTint = SetS(usedTint, commonSaturation);
    }
    if (!materialToUse) return;
    materialToUse->SetColor("_Tint", usedTint);
    if (makeGhost && CurrentRace::instance) {
        materialToUse->shader = CurrentRace::instance->GhostMaterial().shader;
        materialToUse->SetTexture("_DitherTexture", ditherTexture);
    }
}

void GetRandomColor::SetTint(const Color& newTint) {
    predeterminedTint = newTint;
    hasPredeterminedTint = true;
    SetUpMaterial();
    UpdateMaterialSettings();
}

Color GetRandomColor::GetUsedTint() {
    if (!std::exchange(hasFoundColor, true)) SetTint(PickColor());
    return usedTint;
}
