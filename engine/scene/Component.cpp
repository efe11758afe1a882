#include "engine/scene/Component.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/motion/Routines.h"

REGISTER_COMPONENT(Component);

Transform& Component::GetTransform() const { return object->transform; }

void Component::SetEnabled(bool enabled) {
    if (enabled == isEnabled) return;
    isEnabled = enabled;
    if (object->rect) object->rect->MarkForLayout();
    Lifecycle::RefreshEnabled(*this);
}

bool Component::IsActiveAndEnabled() const { return isEnabled && object->IsActiveInScene(); }

void Component::Destroy() {
    if (object->rect) object->rect->MarkForLayout();
    Lifecycle::Destroy(*this);
}

RoutineHandle Component::Start(Routine routine) { return Routines::Start(std::move(routine), *this); }
void Component::Stop(const RoutineHandle& routine) { Routines::Stop(routine); }
void Component::StopAll() { Routines::StopAll(*this); }
