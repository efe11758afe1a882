#pragma once
#include "engine/core/Ref.h"
#include "engine/core/math/Math.h"
#include <string>
#include <type_traits>
#include <variant>

class Component;
class Object;
struct Collision;

// What an event hands to the operations bound to it.
class Argument {
public:
    using Value = std::variant<std::monostate, bool, int, float, Vec2, std::string, Ref<Object>,
                               Ref<Component>, const Collision*>;

    Argument() = default;
    template <class T>
        requires std::constructible_from<Value, T>
    Argument(T value) : value(std::move(value)) {}

    bool IsNothing() const { return value.index() == 0; }
    // None when the argument is of another kind.
    template <class T> T* Find() { return std::get_if<T>(&value); }

    // Raises an error when the argument is of another kind. Numbers and truth values stand for each other.
    template <class T> T As() const {
        if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
            return T(Number());
        } else if constexpr (std::same_as<T, Object*>) {
            return Get<Ref<Object>>().Get();
        } else if constexpr (std::is_pointer_v<T> && !std::same_as<T, const Collision*>) {
            return dynamic_cast<T>(Get<Ref<Component>>().Get());
        } else {
            return Get<T>();
        }
    }

private:
    double Number() const;
    [[noreturn]] static void Refuse();
    template <class T> const T& Get() const {
        if (auto* found = std::get_if<T>(&value)) return *found;
        Refuse();
    }

    Value value;
};

// Looks an operation up by name, and calls it when there is an argument.
class OperationCall {
public:
    explicit OperationCall(std::string_view name, const Argument* argument)
        : name(name), argument(argument) {}

    template <class C, class O, class R, class... Args>
    void operator()(std::string_view candidate, C& owner, R (O::*operation)(Args...)) {
        static_assert(sizeof...(Args) <= 1, "an event hands over one thing at most");
        if (wasFound || candidate != name) return;
        wasFound = true;
        if (!argument) return;
        if constexpr (sizeof...(Args) == 0)
            (owner.*operation)();
        else
            (owner.*operation)(argument->As<std::remove_cvref_t<Args>>()...);
    }

    bool wasFound = false;

private:
    std::string_view name;
    const Argument* argument;
};
