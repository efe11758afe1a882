#include "engine/render/StageRoot.h"
#include "engine/scene/Object.h"
#include <algorithm>

REGISTER_COMPONENT(StageRoot);

static std::vector<const Object*> stages;

void StageRoot::OnEnabled() { stages.push_back(object); }
void StageRoot::OnDisabled() { std::erase(stages, object); }

const Object* StageRoot::Of(const Object& object) {
    for (const Object* parent = &object; parent && !stages.empty(); parent = parent->Parent())
        if (std::ranges::find(stages, parent) != stages.end()) return parent;
    return nullptr;
}
