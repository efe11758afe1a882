#pragma once
#include "engine/core/Log.h"
#include "engine/scene/Object.h"

// Brings components to life, runs their callbacks in order, and buries them. For the frame loop, Object and
// Component; game code never calls it, but for the debug panel.
class Lifecycle {
public:
    // While one of these lives, the callbacks of all that becomes active wait, and run together at its end,
    // as on a scene load.
    class Batch {
    public:
        Batch();
        ~Batch();
    };

    static void RefreshActivity(Object& object);
    static void RefreshEnabled(Component& component);
    static void ComponentAdded(Component& component);

    static void Destroy(Object& object);
    static void Destroy(Component& component);
    static void DestroyNow(const std::vector<Object*>& objects);

    // Calls back each component of the object that has been created.
    template <class Callback, class Argument>
    static void Tell(Object& object, Callback callback, Argument& argument) {
        for (size_t i = 0; i < object.components.size(); ++i) {
            Component& component = *object.components[i];
            if (!component.wasCreated || !Entity::IsAlive(component.GetIdentity())) continue;
            Log::Guarded(component.sceneClass->name.c_str(), [&] { (component.*callback)(argument); });
        }
    }

    // Phases of a frame.
    static void RunStarts();
    static void RunFixedSteps();
    static void RunUpdates();
    static void RunLateUpdates();
    static void RunDestruction();

    // App-wide callbacks reach the components of all active objects.
    template <class... Args> static void TellAll(void (Component::*callback)(Args...), Args... args) {
        for (Object* root : std::vector(Roots()))
            for (Component* component : root->GetAllInChildren<Component>()) {
                if (!Entity::IsAlive(component->GetIdentity())) continue;
                Log::Guarded(component->sceneClass->name.c_str(), [&] { (component->*callback)(args...); });
            }
    }

    // Objects without a parent, in scene order.
    static std::vector<Object*>& Roots();

private:
    static void SetActivity(Object& object, bool isActive, std::vector<Ref<Component>>& changed);
    static void RunActivity(std::vector<Ref<Component>> changed);
    static void RefreshOn(Component& component);
    static void MarkDead(Object& object, uint32_t batch);
    static void MarkDead(Component& component, uint32_t batch);
    static void CollectComponents(const Object& object, std::vector<Component*>& all);
    static void SayGoodbye(uint32_t batch, std::vector<Component*> components);
    static void SortByOrder(std::vector<Component*>& components);
    static void Run(std::vector<Component*>& listeners, void (Component::*callback)(), const char* name);
    static void Forget(std::vector<Component*>& listeners);
};
