#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Asset.h"

class CarColor;
class Material;
class Texture;

// Tints the painted parts of a prop in a colour of the cars' palette.
class GetRandomColor : public Component {
public:
    bool makeGhost = false;

    // In place of one by chance.
    void SetTint(const Color& newTint);
    // The first call settles on a tint by chance, whatever was set before.
    Color GetUsedTint();
    // Draws anew, unless a tint was set.
    void UpdateMaterialSettings();

    void OnStarted() override;

private:
    void SetUpMaterial();
    Color PickColor() const;

    AssetPtr<Material> CarColorWhite;
    std::vector<AssetPtr<CarColor>> limitedColors; // empty: the whole palette
    bool hasPredeterminedTint = false;
    Color predeterminedTint{1, 0, 0};
    AssetPtr<Texture> ditherTexture;

    // Tints are adjusted alike, by the values of the one that started last.
    bool adjustColor = true;
    float saturation = 0.6f, hueOffset = 0, value = 0.9f;
    static inline float commonSaturation = 0, commonHueOffset = 0, commonValue = 0;

    AssetPtr<Material> materialToUse;
    Color usedTint;
    bool hasFoundColor = false;

    SCENE_FIELDS(CarColorWhite, limitedColors, hasPredeterminedTint, predeterminedTint, makeGhost,
                 ditherTexture, adjustColor, saturation, hueOffset, value)
    SCENE_OPERATIONS(UpdateMaterialSettings)
};
