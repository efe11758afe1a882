#include "game/shop/BundleLayout.h"
#include "engine/scene/Object.h"
#include "game/visuals/stages/Layout3DElement.h"

REGISTER_COMPONENT(BundleLayout);

void BundleLayout::SetLayout3DElement(bool show) {
    if (layout3DElement) layout3DElement->object->SetActive(show);
}

void BundleLayout::OnDestroyed() {
    if (_deleteOnDestroy && layout3DElement) layout3DElement->object->Destroy();
}
