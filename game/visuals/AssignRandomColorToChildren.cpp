#include "game/visuals/AssignRandomColorToChildren.h"
#include "engine/core/math/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Object.h"
#include "game/core/ExtensionMethods.h"
#include <map>

REGISTER_COMPONENT(AssignRandomColorToChildren);

void AssignRandomColorToChildren::OnCreated() {
    std::map<std::string, AssetPtr<Material>> materialSwap; // children of one colour share their material
    for (Object* child : object->Children()) {
        const Color& color = Random::Of(colors);
        for (MeshRenderer* part : child->GetAllInChildren<MeshRenderer>(true))
            part->overrides.SetColor("_Color", color);
        auto* renderer = child->Get<MeshRenderer>();
        if (!renderer) continue;
        AssetPtr<Material>& shared = materialSwap[color.ToHex(true)];
        if (!shared) shared = renderer->OwnMaterial();
        ExtensionMethods::SwapOutMaterials(*renderer, {{"*", shared}});
    }
}
