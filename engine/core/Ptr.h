#pragma once
#include "engine/core/Error.h"
#include <memory>

// Shares a record. None is a normal value; using it raises an error instead of ending the program.
template <class T> class Ptr {
public:
    using Value = T;

    Ptr() = default;
    Ptr(std::nullptr_t) {}
    Ptr(std::shared_ptr<T> value) : value(std::move(value)) {}
    template <class U>
        requires std::convertible_to<U*, T*>
    Ptr(const Ptr<U>& other) : value(other.Shared()) {}

    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!value) throw Error("a record that is none was used");
        return *value;
    }
    explicit operator bool() const { return value != nullptr; }
    T* Get() const { return value.get(); }
    const std::shared_ptr<T>& Shared() const { return value; }

    friend bool operator==(const Ptr& a, const Ptr& b) { return a.value == b.value; }
    friend bool operator==(const Ptr& a, std::nullptr_t) { return !a.value; }

private:
    std::shared_ptr<T> value;
};

template <class T, class... Args> Ptr<T> Make(Args&&... args) {
    return std::make_shared<T>(std::forward<Args>(args)...);
}
