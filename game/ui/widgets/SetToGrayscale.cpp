#include "game/ui/widgets/SetToGrayscale.h"
#include "engine/scene/Object.h"
#include "engine/ui/widgets/Image.h"
#include "game/visuals/Grayscale.h"

REGISTER_COMPONENT(SetToGrayscale);

void SetToGrayscale::SetToGrayScale(bool on) {
    for (auto& image : grayScaleImages) image->SetMaterial(GrayscaleMaterial(on));
    for (auto& overlay : overlayImages) overlay->SetActive(on);
}
