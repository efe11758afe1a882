#include "engine/render/Drawable.h"
#include "engine/render/StageRoot.h"
#include "engine/render/View.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(Drawable);

static std::vector<Drawable*>& ShownDrawables() {
    static std::vector<Drawable*> all;
    return all;
}

const std::vector<Drawable*>& Drawable::All() { return ShownDrawables(); }
void Drawable::OnEnabled() { ShownDrawables().push_back(this); }
void Drawable::OnDisabled() { std::erase(ShownDrawables(), this); }

bool Drawable::IsSeenBy(const View& view) const {
    return view.camera && (view.layers >> object->layer & 1) != 0 && StageRoot::Of(*object) == view.stage;
}
