#include "game/visuals/decals/DecalHandler.h"
#include <algorithm>

REGISTER_COMPONENT(DecalHandler);

void DecalHandler::OnCreated() {
    for (auto& decal : decals) decalDictionary.emplace(decal->decalName, decal);
}

AssetPtr<Decal> DecalHandler::GetDecal(const std::string& decalName) const {
    auto found = decalDictionary.find(decalName);
    return found == decalDictionary.end() ? nullptr : found->second;
}

int DecalHandler::GetDecalLayer() {
    if (activeDecalLayers.empty()) return 20;
    int layer = activeDecalLayers.front();
    activeDecalLayers.erase(activeDecalLayers.begin());
    return layer;
}

void DecalHandler::ReturnDecalLayer(int layer) {
    if (layer != 0 && std::ranges::find(activeDecalLayers, layer) == activeDecalLayers.end())
        activeDecalLayers.push_back(layer);
}
