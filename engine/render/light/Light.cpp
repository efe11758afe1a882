#include "engine/render/light/Light.h"
#include "engine/render/StageRoot.h"
#include "engine/render/View.h"

REGISTER_COMPONENT(Light);

static std::vector<const Light*> lights;

void Light::OnEnabled() { lights.push_back(this); }
void Light::OnDisabled() { std::erase(lights, this); }

std::vector<const Light*> Light::For(const View& view) {
    std::vector<const Light*> found;
    for (const Light* light : lights)
        if (Entity::IsAlive(light->GetIdentity()) && StageRoot::Of(*light->object) == view.stage)
            found.push_back(light);
    return found;
}
