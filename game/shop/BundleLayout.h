#pragma once
#include "engine/core/Fields.h"
#include "engine/scene/Component.h"

class Layout3DElement;

// The stage on which a bundle's card shows its goods.
class BundleLayout : public Component {
public:
    // How far the stage's picture may reach beyond the card's frame.
    enum class MaskSize { INSIDEFRAME, RIGHTOUT, LEFTOUT, LEFTANDRIGHTOUT, NOMASK };

    MaskSize maskSize = MaskSize::LEFTOUT;
    bool Hide3DOnPoup = true;     // on the card's copy above the bundle's content
    bool _deleteOnDestroy = true; // the stage goes with it

    void SetLayout3DElement(bool show);

    void OnDestroyed() override;

private:
    Ref<Layout3DElement> layout3DElement;

    SCENE_FIELDS(maskSize, Hide3DOnPoup, _deleteOnDestroy, layout3DElement)
};
ENUM_NAMES(BundleLayout::MaskSize, INSIDEFRAME, RIGHTOUT, LEFTOUT, LEFTANDRIGHTOUT, NOMASK)
