#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Assets.h"

// A note for those who dress a scene: which model belongs at which places. It does nothing.
class PlacePrefabAsChild : public Component {
    AssetLink<Template> placeThisPrefab;
    std::vector<Ref<Object>> targets;

    SCENE_FIELDS(placeThisPrefab, targets)
};
