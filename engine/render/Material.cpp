#include "engine/render/Material.h"
#include "engine/scene/SceneClass.h"

REGISTER_ASSET(Material);

AssetPtr<Material> Material::Copy() const {
    auto copy = MakeAsset<Material>(shader);
    static_cast<Properties&>(*copy) = *this;
    copy->name = name;
    copy->queue = queue;
    return copy;
}
