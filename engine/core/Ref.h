#pragma once
#include "engine/core/Entity.h"
#include "engine/core/Error.h"
#include <concepts>

// A reference to a scene object or component that reads as none once its target is destroyed.
class RefBase {
public:
    bool IsAlive() const { return target && Entity::IsAlive(identity); }
    explicit operator bool() const { return IsAlive(); }
    Entity::Identity GetIdentity() const { return identity; }
    // For loaders, which know the target's class: the pointer must be of the referring Ref's type.
    void Assign(void* pointer, Entity::Identity newIdentity) {
        target = pointer;
        identity = newIdentity;
    }

protected:
    void* target = nullptr;
    Entity::Identity identity;
};

template <class T> class Ref : public RefBase {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* pointer) {
        if (pointer) Assign(pointer, pointer->GetIdentity());
    }
    template <class U>
        requires(!std::same_as<U, T> && std::convertible_to<U*, T*>)
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}

    T* Get() const { return IsAlive() ? static_cast<T*>(target) : nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!IsAlive())
            throw Error(target ? "a destroyed object was used" : "a reference that is none was used");
        return *static_cast<T*>(target);
    }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a.IsAlive(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
};
