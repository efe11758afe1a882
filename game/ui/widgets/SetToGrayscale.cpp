#include "game/ui/widgets/SetToGrayscale.h"
#include "engine/scene/Object.h"
#include "engine/ui/widgets/Image.h"
#include "game/shell/MVManagers.h"
#include "game/visuals/ColorHandler.h"

REGISTER_COMPONENT(SetToGrayscale);

void SetToGrayscale::SetToGrayScale(bool on) {
    for (auto& image : grayScaleImages)
        image->SetMaterial(on ? MVManagers::instance->colorHandler->grayScaleMaterial_white : nullptr);
    for (auto& overlay : overlayImages) overlay->SetActive(on);
}
