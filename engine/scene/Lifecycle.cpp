#include "engine/scene/Lifecycle.h"
#include "engine/core/Log.h"
#include "engine/scene/motion/Routines.h"
#include <algorithm>

namespace {

struct {
    std::vector<Object*> roots;
    int openBatches = 0;
    std::vector<Ref<Component>> gathered;

    std::vector<Ref<Component>> toStart;
    std::vector<Component*> fixedStep, update, lateUpdate;

    uint32_t openGrave = 1, nextGrave = 2; // the open one is for all that die at the end of this frame
    std::vector<Object*> dyingObjects;
    std::vector<Component*> dyingComponents;
    std::vector<Object*> deadObjects; // have said good-bye; their memory goes at the end of the frame
    std::vector<Component*> deadComponents;
} state;

}

std::vector<Object*>& Lifecycle::Roots() { return state.roots; }

Lifecycle::Batch::Batch() { ++state.openBatches; }

Lifecycle::Batch::~Batch() {
    if (--state.openBatches == 0) RunActivity(std::exchange(state.gathered, {}));
}

void Lifecycle::RefreshActivity(Object& object) {
    bool isActive = object.isInScene && object.isActive && (!object.parent || object.parent->isActiveInScene);
    if (isActive == object.isActiveInScene) return;
    std::vector<Ref<Component>> changed;
    SetActivity(object, isActive, changed);
    if (state.openBatches > 0 && isActive)
        state.gathered.insert(state.gathered.end(), changed.begin(), changed.end());
    else
        RunActivity(std::move(changed));
}

void Lifecycle::SetActivity(Object& object, bool isActive, std::vector<Ref<Component>>& changed) {
    object.isActiveInScene = isActive;
    for (auto& component : object.components) changed.emplace_back(component.get());
    for (Object* child : object.children)
        if (child->isActive && child->isActiveInScene != isActive) SetActivity(*child, isActive, changed);
}

void Lifecycle::RunActivity(std::vector<Ref<Component>> changed) {
    auto order = [](const Ref<Component>& component) { return component ? component->sceneClass->order : 0; };
    std::ranges::stable_sort(changed, {}, order);
    for (auto& reference : changed) {
        Component* component = reference.Get();
        if (!component || component->wasCreated || !component->object->isActiveInScene) continue;
        component->wasCreated = true;
        Log::Guarded(component->sceneClass->name.c_str(), [&] { component->OnCreated(); });
    }
    for (auto& reference : changed)
        if (Component* component = reference.Get()) RefreshOn(*component);
}

void Lifecycle::RefreshOn(Component& component) {
    bool isActive = component.object->isActiveInScene;
    if (!isActive) Routines::StopAll(component);
    bool isOn = component.isEnabled && isActive && component.wasCreated;
    if (isOn == component.isOn) return;
    component.isOn = isOn;
    if (isOn && !component.wasStarted) state.toStart.emplace_back(&component);
    Log::Guarded(component.sceneClass->name.c_str(),
                 [&] { isOn ? component.OnEnabled() : component.OnDisabled(); });
}

void Lifecycle::RefreshEnabled(Component& component) {
    if (component.wasCreated) RefreshOn(component);
}

void Lifecycle::ComponentAdded(Component& component) {
    if (component.object->isActiveInScene) RunActivity({&component});
}

void Lifecycle::SortByOrder(std::vector<Component*>& components) {
    std::ranges::sort(components, {}, [](const Component* component) {
        return std::pair(component->sceneClass->order, component->serial);
    });
}

void Lifecycle::RunStarts() {
    if (state.toStart.empty()) return;
    while (!state.toStart.empty()) {
        std::vector<Component*> starting;
        for (auto& reference : std::exchange(state.toStart, {}))
            if (Component* component = reference.Get();
                component && component->isOn && !component->wasStarted)
                starting.push_back(component);
        SortByOrder(starting);
        std::vector<Ref<Component>> references(starting.begin(), starting.end());
        for (auto& reference : references) {
            Component* component = reference.Get();
            if (!component || component->wasStarted || !component->isOn) continue;
            component->wasStarted = true;
            const SceneClass& type = *component->sceneClass;
            if (type.hasFixedStep) state.fixedStep.push_back(component);
            if (type.hasUpdate) state.update.push_back(component);
            if (type.hasLateUpdate) state.lateUpdate.push_back(component);
            Log::Guarded(type.name.c_str(), [&] { component->OnStarted(); });
        }
    }
    SortByOrder(state.fixedStep);
    SortByOrder(state.update);
    SortByOrder(state.lateUpdate);
}

void Lifecycle::Run(std::vector<Component*>& listeners, void (Component::*callback)(), const char* name) {
    for (size_t i = 0; i < listeners.size(); ++i) {
        Component* component = listeners[i];
        // One that was destroyed earlier in this frame has lost all of its parts.
        if (!component->isOn || !Entity::IsAlive(component->GetIdentity())) continue;
        try {
            (component->*callback)();
        } catch (const std::exception& error) {
            Log::Report(error, component->sceneClass->name + "::" + name);
        }
    }
}

void Lifecycle::RunFixedSteps() { Run(state.fixedStep, &Component::OnFixedStep, "OnFixedStep"); }
void Lifecycle::RunUpdates() { Run(state.update, &Component::OnUpdate, "OnUpdate"); }
void Lifecycle::RunLateUpdates() { Run(state.lateUpdate, &Component::OnLateUpdate, "OnLateUpdate"); }

// Those that say good-bye together still read as alive to each other, but must not die twice.
static bool IsDying(const Entity& entity) {
    uint32_t batch = std::exchange(Entity::currentBatch, 0);
    bool isAlive = Entity::IsAlive(entity.GetIdentity());
    Entity::currentBatch = batch;
    return !isAlive;
}

void Lifecycle::MarkDead(Component& component, uint32_t batch) {
    if (IsDying(component)) return;
    component.MarkDead(batch);
    Routines::StopAll(component);
}

void Lifecycle::MarkDead(Object& object, uint32_t batch) {
    if (IsDying(object)) return;
    object.MarkDead(batch);
    object.isActiveInScene = false;
    for (auto& component : object.components) MarkDead(*component, batch);
    for (Object* child : object.children) MarkDead(*child, batch);
}

void Lifecycle::Destroy(Object& object) {
    if (IsDying(object)) return;
    object.Detach();
    MarkDead(object, state.openGrave);
    state.dyingObjects.push_back(&object);
}

void Lifecycle::Destroy(Component& component) {
    if (IsDying(component)) return;
    MarkDead(component, state.openGrave);
    state.dyingComponents.push_back(&component);
}

void Lifecycle::DestroyNow(const std::vector<Object*>& objects) {
    uint32_t batch = state.nextGrave++;
    std::vector<Component*> components;
    for (Object* object : objects) {
        if (IsDying(*object)) continue;
        object->Detach();
        MarkDead(*object, batch);
        CollectComponents(*object, components);
        state.deadObjects.push_back(object);
    }
    SayGoodbye(batch, std::move(components));
}

void Lifecycle::CollectComponents(const Object& object, std::vector<Component*>& all) {
    for (auto& component : object.components) all.push_back(component.get());
    for (const Object* child : object.children) CollectComponents(*child, all);
}

void Lifecycle::SayGoodbye(uint32_t batch, std::vector<Component*> components) {
    std::ranges::stable_sort(components, {},
                             [](const Component* component) { return component->sceneClass->order; });
    uint32_t before = std::exchange(Entity::currentBatch, batch);
    for (Component* component : components) {
        if (!std::exchange(component->isOn, false)) continue;
        Log::Guarded(component->sceneClass->name.c_str(), [&] { component->OnDisabled(); });
    }
    for (Component* component : components) {
        if (!std::exchange(component->wasCreated, false)) continue;
        Log::Guarded(component->sceneClass->name.c_str(), [&] { component->OnDestroyed(); });
    }
    Entity::currentBatch = before;
}

void Lifecycle::Forget(std::vector<Component*>& listeners) {
    std::erase_if(listeners,
                  [](const Component* component) { return !Entity::IsAlive(component->GetIdentity()); });
}

void Lifecycle::RunDestruction() {
    while (!state.dyingObjects.empty() || !state.dyingComponents.empty()) {
        uint32_t batch = std::exchange(state.openGrave, state.nextGrave++);
        auto objects = std::exchange(state.dyingObjects, {});
        auto components = std::exchange(state.dyingComponents, {});
        state.deadObjects.insert(state.deadObjects.end(), objects.begin(), objects.end());
        state.deadComponents.insert(state.deadComponents.end(), components.begin(), components.end());
        for (Object* object : objects) CollectComponents(*object, components);
        SayGoodbye(batch, std::move(components));
    }
    if (state.deadObjects.empty() && state.deadComponents.empty()) return;
    Forget(state.fixedStep);
    Forget(state.update);
    Forget(state.lateUpdate);
    for (Component* component : std::exchange(state.deadComponents, {}))
        std::erase_if(component->object->components, [&](auto& owned) { return owned.get() == component; });
    for (Object* object : std::exchange(state.deadObjects, {})) delete object;
}
