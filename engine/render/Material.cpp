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

bool Material::CastsShadow() const {
    static const PropertyName Opacity = "_Opacity";
    return Queue() <= Shader::LastSolidQueue &&
           !(shader->fades && Properties::Global().GetFloat(Opacity) < 0.25f);
}
