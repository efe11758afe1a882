#include "engine/scene/assets/Swatch.h"
#include "engine/scene/assets/Assets.h"
#include <unordered_map>

REGISTER_ASSET(Swatch);

const Color& Swatch::Get(const std::string& name) {
    static auto& known = *new std::unordered_map<std::string, AssetPtr<Swatch>>;
    AssetPtr<Swatch>& swatch = known[name];
    if (!swatch) swatch = Assets::Load<Swatch>("palette#" + name);
    return swatch->color;
}
