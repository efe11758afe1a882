#pragma once
#include "engine/core/Fields.h"
#include "engine/render/pictures/RenderTexture.h"
#include "engine/scene/assets/Template.h"

class Layout3DElement;
class Text;
struct Bundle;
struct UniCar;

// How a bundle's card shows its goods: things on a stage, and totals in writing.
class BundleLayout : public Component {
public:
    // Where the totals lie among the parts of the card.
    enum class IndexPos { BEHIND_3D = 1, IN_FRONT_OF_3D };
    // How far the stage's picture may reach beyond the card's frame.
    enum class MaskSize { INSIDEFRAME, RIGHTOUT, LEFTOUT, LEFTANDRIGHTOUT, NOMASK };

    std::string layoutKey; // that bundles name
    MaskSize maskSize = MaskSize::LEFTOUT;
    bool Hide3DOnPoup = true;     // on the card's copy above the bundle's content
    bool _deleteOnDestroy = true; // the stage goes with it

    // Answers the stage's picture; none for a layout without a stage.
    AssetPtr<RenderTexture> SetToLayout(const Bundle& bundle);
    void SetBundlePosition();
    void SetLayout3DElement(bool show);

    void OnDestroyed() override;

private:
    void AddAccessories(const Bundle& bundle);
    void AddCabinets(const Bundle& bundle);
    void AddParts(const Bundle& bundle);
    static void AddPart(const UniCar& unicar, int amount, Object& anchor);
    void SpawnSpecificCars(const Bundle& bundle);

    static inline int bundleCount = 0;

    IndexPos UI_Position = IndexPos::BEHIND_3D;
    AssetPtr<Template> stageTemplate; // a world of its own, which is no part of the card
    Ref<Layout3DElement> layout3DElement;
    Ref<Text> greensText, toolsText, partsText; // optional; each has a parent of its own

    SCENE_FIELDS(layoutKey, maskSize, Hide3DOnPoup, _deleteOnDestroy, UI_Position, stageTemplate,
                 layout3DElement, greensText, toolsText, partsText)
};
ENUM_NAMES(BundleLayout::IndexPos, BEHIND_3D, IN_FRONT_OF_3D)
ENUM_NAMES(BundleLayout::MaskSize, INSIDEFRAME, RIGHTOUT, LEFTOUT, LEFTANDRIGHTOUT, NOMASK)
