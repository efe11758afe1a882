#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/Transform.h"
#include <memory>
#include <unordered_map>

// A thing in a scene: a name, a place, children and components. Objects belong to their parent, or to the
// scene, and are made and destroyed through these operations only.
class Object : public Entity {
public:
    // An empty one in the current scene.
    static Object& Create(const std::string& name, Object* parent = nullptr);
    // A copy of a live object or of a template's: references between its parts point into the copy.
    Object& Copy(Object* parent = nullptr) const;
    Object& CopyAt(const Vec3& position, const Quat& rotation, Object* parent = nullptr) const;

    std::string name, tag;
    int layer = 0;
    Transform transform{*this};
    std::unique_ptr<RectTransform> rect; // screen objects only

    RectTransform& GetRect() const;
    void MakeRect();

    // Own flag; active in the scene when all parents are too.
    bool IsActive() const { return isActive; }
    bool IsActiveInScene() const { return isActiveInScene; }
    void SetActive(bool active);

    Object* Parent() const { return parent; }
    const std::vector<Object*>& Children() const { return children; }
    int ChildCount() const { return int(children.size()); }
    Object& Child(int index) const { return *children.at(size_t(index)); }
    // The n-th parent upwards; 0 is the object itself.
    Object* Ancestor(int steps) const;
    Object& Root();
    // Also true for the other object itself.
    bool IsInside(const Object& other) const;

    void SetParent(Object* newParent, bool keepWorldPlace = true);
    // How often any object has got a new parent: what is known of ancestors may be outdated since.
    static uint32_t ParentChanges() { return parentChanges; }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void MakeFirst() { SetSiblingIndex(0); }
    void MakeLast() { SetSiblingIndex(1 << 30); }

    // The first direct child of that name, or the way down by a path ("Caravan/caravan/kayak").
    Object* Find(std::string_view path, bool activeOnly = false) const;
    // The first live object of that name in all scenes, active ones only.
    static Object* FindAnywhere(std::string_view name);

    // By class, base class or interface; depth first, the object itself included.
    template <class T> T* Get() const;
    template <class T> T* GetInChildren(bool withInactive = false) const;
    template <class T> std::vector<T*> GetAllInChildren(bool withInactive = false) const;
    template <class T> T* GetInParents() const;
    template <class T> T& Add() { return static_cast<T&>(Add(*ClassKey<T>::info)); }
    Component& Add(const SceneClass& type);
    const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

    // Calls an operation of whichever component has it; false when none has.
    bool Operate(std::string_view operation);

    // Reads as none and is hidden at once; its last callbacks run at the end of the frame.
    void Destroy();
    // Runs the last callbacks now.
    void DestroyNow();
    void DestroyChildren();

    // Survives scene loads, with all its children. For objects without a parent.
    void MakePersistent();
    bool IsPersistent() const { return isPersistent; }

    // Parts of a template are made without a scene: nothing of them runs.
    struct Prototype {
        void operator()(Object* object) const { delete object; }
    };
    static std::unique_ptr<Object, Prototype> CreatePrototype(const std::string& name);
    // Copies of all of them in the scene, referring to each other as the originals do.
    static void CopyAll(const std::vector<std::unique_ptr<Object, Prototype>>& originals);
    // By the index of a part's identity: its counterpart in the copy. For loaders, which know parts by name.
    using Counterparts = std::unordered_map<uint32_t, Entity*>;
    Object& CopyPrototype(Object* parent, Counterparts& counterparts) const;

private:
    friend class Component;
    friend class Lifecycle;

    explicit Object(const std::string& name, bool isInScene) : name(name), isInScene(isInScene) {}
    ~Object() override;
    std::vector<Object*>& Siblings() const;
    void Detach();
    void Attach(Object* newParent);
    Object& CopyParts(bool isInScene, Counterparts& counterparts) const;
    static void MapReferences(const Counterparts& counterparts);

    static inline uint32_t parentChanges = 0;
    Object* parent = nullptr;
    std::vector<Object*> children;
    std::vector<std::unique_ptr<Component>> components;
    bool isInScene, isActive = true, isActiveInScene = false, isPersistent = false;
};

// Destroys the objects of a list, or those that its components are on, and empties it.
template <class T> void DestroyAll(std::vector<Ref<T>>& list) {
    for (const Ref<T>& entry : std::exchange(list, {})) {
        if (!entry) continue;
        if constexpr (std::same_as<T, Object>)
            entry->Destroy();
        else
            entry->object->Destroy();
    }
}

template <class T> T* Object::Get() const {
    for (auto& component : components)
        if (T* found = dynamic_cast<T*>(component.get()); found && IsAlive(component->GetIdentity()))
            return found;
    return nullptr;
}

template <class T> T* Object::GetInChildren(bool withInactive) const {
    if (!withInactive && !isActiveInScene) return nullptr;
    if (T* found = Get<T>()) return found;
    for (Object* child : children)
        if (T* found = child->GetInChildren<T>(withInactive)) return found;
    return nullptr;
}

template <class T> std::vector<T*> Object::GetAllInChildren(bool withInactive) const {
    std::vector<T*> all;
    auto visit = [&](auto& self, const Object& object) -> void {
        if (!withInactive && !object.isActiveInScene) return;
        for (auto& component : object.components)
            if (T* found = dynamic_cast<T*>(component.get()); found && IsAlive(component->GetIdentity()))
                all.push_back(found);
        for (Object* child : object.children) self(self, *child);
    };
    visit(visit, *this);
    return all;
}

template <class T> T* Object::GetInParents() const {
    for (const Object* object = this; object; object = object->parent)
        if (T* found = object->Get<T>()) return found;
    return nullptr;
}

template <class T> T* Component::Get() const { return object->Get<T>(); }
