#include "engine/render/light/Environment.h"
#include "engine/render/StageRoot.h"
#include "engine/render/View.h"

REGISTER_COMPONENT(Environment);

static std::vector<const Environment*> environments;

void Environment::OnEnabled() { environments.push_back(this); }
void Environment::OnDisabled() { std::erase(environments, this); }

const Environment* Environment::For(const View& view) {
    for (const Environment* environment : environments)
        if (StageRoot::Of(*environment->object) == view.stage) return environment;
    return nullptr;
}
