#include "game/visuals/Grayscale.h"
#include "game/core/MVManagers.h"
#include "game/data/colors/ColorHandler.h"

AssetPtr<Material> GrayscaleMaterial(bool isGreyedOut) {
    return isGreyedOut ? MVManagers::instance->colorHandler->grayScaleMaterial_white : nullptr;
}
