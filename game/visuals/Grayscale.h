#pragma once
#include "engine/scene/assets/Asset.h"

class Material;

// What the pictures of a widget are drawn with: pale grey while it is greyed out, else none.
AssetPtr<Material> GrayscaleMaterial(bool isGreyedOut);
