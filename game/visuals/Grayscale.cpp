#include "game/visuals/Grayscale.h"
#include "game/shell/MVManagers.h"
#include "game/visuals/ColorHandler.h"

AssetPtr<Material> GrayscaleMaterial(bool isGreyedOut) {
    return isGreyedOut ? MVManagers::instance->colorHandler->grayScaleMaterial_white : nullptr;
}
