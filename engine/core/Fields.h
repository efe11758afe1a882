#pragma once
#include "engine/core/ForEach.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ptr.h"
#include "engine/core/Ref.h"
#include "engine/core/math/Color.h"
#include <array>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <vector>

class AssetLinkBase;
class AssetPtrBase;
class Curve;
class Gradient;
class Json;
class Object;
class SceneClass;
class SceneEvent;
template <class T> class AssetLink;
template <class T> class AssetPtr;

// A value did not fit its field.
class FieldError : public Error {
    using Error::Error;
};

struct EnumName {
    std::string_view name;
    int64_t value;
};

// ENUM_NAMES(Shape, Round, Square) lets fields of this type be read from names and numbers.
#define ENUM_NAMES(type, ...)                                                                                \
    inline std::span<const EnumName> NamesOf(type) {                                                         \
        using enum type;                                                                                     \
        static constexpr EnumName names[] = {FOR_EACH(ENUM_NAME, __VA_ARGS__)};                              \
        return names;                                                                                        \
    }
#define ENUM_NAME(value) {#value, int64_t(value)},

template <class E> std::string_view NameOf(E value) {
    for (const EnumName& entry : NamesOf(value))
        if (entry.value == int64_t(value)) return entry.name;
    return "";
}

// FIELDS(a, b) in a record lists the members that files and answers carry, once for reading, writing,
// copying and tests. FIELDS_AFTER(Base, a, b) puts those of a base record before them. A record whose keys
// are not its members' names has a VisitFields of its own: visit("_id", id); visit.WriteOnly("hex", ToHex());
#define FIELDS(...)                                                                                          \
    template <class V> void VisitFields([[maybe_unused]] V& visit) { FOR_EACH(VISIT_FIELD, __VA_ARGS__) }
#define FIELDS_AFTER(base, ...)                                                                              \
    template <class V> void VisitFields(V& visit) {                                                          \
        base::VisitFields(visit);                                                                            \
        FOR_EACH(VISIT_FIELD, __VA_ARGS__)                                                                   \
    }
#define VISIT_FIELD(field) visit(#field, field);

// Set by the registration of a component or asset class, so that a field's class may be unknown to its
// header.
template <class T> struct ClassKey {
    static inline const SceneClass* info = nullptr;
};

// Walks over the fields of a record or component: readers fill them, writers take their values.
class Visitor {
public:
    explicit Visitor(bool isReading) : isReading(isReading) {}
    virtual ~Visitor() = default;

    template <class T> void operator()(const char* name, T& value) {
        if (!Enter(name)) return;
        Leaving leaving{*this};
        try {
            Visit(value);
        } catch (const Error& error) {
            if (!Recover(name, error)) throw;
        }
    }
    template <class T> void Visit(T& value);
    // A value that is worked out anew by each reader.
    template <class T> void WriteOnly(const char* name, T value) {
        if (!isReading) (*this)(name, value);
    }

    const bool isReading;

protected:
    // False: the field is passed over.
    virtual bool Enter(std::string_view name) = 0;
    virtual void Leave() = 0;
    // True: the field was faulty, and the others are read all the same.
    virtual bool Recover(std::string_view, const Error&) { return false; }

    virtual void Value(bool& value) = 0;
    virtual void Value(int64_t& value) = 0;
    virtual void Value(double& value) = 0;
    virtual void Value(float& value);
    virtual void Value(std::string& value) = 0;
    virtual void Enum(int64_t& value, std::span<const EnumName> names) = 0;

    // Numbers of a vector, a rectangle and the like.
    virtual void Numbers(std::span<float> values) = 0;
    virtual void Value(Color& value) = 0;

    // Whether there is a value at all; decides it when reading.
    virtual bool Optional(bool hasValue) { return hasValue; }
    virtual size_t BeginList(size_t size) = 0;
    virtual void EndList() {}
    virtual void EnterElement(size_t index) = 0;
    // An element that could not be read; the list goes on without it.
    virtual void Skipped(const FieldError& error) = 0;
    virtual std::vector<std::string> BeginMap() { return {}; }
    virtual void EnterKey(const std::string& key) { Enter(key); }
    virtual void BeginRecord() {}
    virtual void EndRecord() {}

    // Fields that only some kinds of file know.
    virtual void Value(Json& value);
    virtual void Value(Curve& value);
    virtual void Value(Gradient& value);
    virtual void Value(SceneEvent& value);
    // Without a type it refers to an object.
    virtual void Reference(RefBase& value, const SceneClass* type);
    virtual void Asset(AssetPtrBase& value, const SceneClass* type);
    virtual void Link(AssetLinkBase& value, const SceneClass* type);

private:
    struct Leaving {
        Visitor& visitor;
        ~Leaving() { visitor.Leave(); }
    };

    template <class T> void VisitNumber(T& value);
    template <class T> void VisitEnum(T& value);
    template <class T> void VisitText(T& value);
    template <class T> void VisitReference(Ref<T>& value);
    template <class T> void VisitOptional(std::optional<T>& value);
    template <class T> void VisitPtr(Ptr<T>& value);
    template <class T> void VisitList(std::vector<T>& list);
    template <class T> void VisitElements(T& array);
    template <class Map> void VisitMap(Map& map);
};

namespace FieldTypes {

template <class T>
concept Record = requires(T& value, Visitor& visitor) { value.VisitFields(visitor); };
template <class T>
concept Named = requires(T value) { NamesOf(value); };
// Kept in files as a text, but not any: ids, date-times.
template <class T>
concept TextForm = requires(const T& value) {
    { T::Parse(value.ToText()) } -> std::same_as<std::optional<T>>;
};
template <class T> inline constexpr bool isList = false;
template <class T> inline constexpr bool isList<std::vector<T>> = true;
template <class T> inline constexpr bool isArray = false;
template <class T, size_t n> inline constexpr bool isArray<std::array<T, n>> = true;
template <class T> inline constexpr bool isOptional = false;
template <class T> inline constexpr bool isOptional<std::optional<T>> = true;
template <class T> inline constexpr bool isPtr = false;
template <class T> inline constexpr bool isPtr<Ptr<T>> = true;
template <class T> inline constexpr bool isRef = false;
template <class T> inline constexpr bool isRef<Ref<T>> = true;
template <class T> inline constexpr bool isAsset = false;
template <class T> inline constexpr bool isAsset<AssetPtr<T>> = true;
template <class T> inline constexpr bool isLink = false;
template <class T> inline constexpr bool isLink<AssetLink<T>> = true;
template <class T> struct Target;
template <template <class> class Holder, class T> struct Target<Holder<T>> {
    using Type = T;
};
template <class T> inline constexpr bool isMap = false;
template <class K, class V> inline constexpr bool isMap<std::map<K, V>> = true;
template <class K, class V> inline constexpr bool isMap<OrderedMap<K, V>> = true;

}

template <class T> void Visitor::VisitNumber(T& value) {
    int64_t number = int64_t(value);
    Value(number);
    if (!isReading) return;
    if (number != int64_t(T(number)))
        throw FieldError("the number " + std::to_string(number) + " is out of range");
    value = T(number);
}

template <class T> void Visitor::VisitEnum(T& value) {
    int64_t number = int64_t(value);
    if constexpr (FieldTypes::Named<T>)
        Enum(number, NamesOf(value));
    else
        Value(number);
    if (isReading) value = T(number);
}

template <class T> void Visitor::VisitText(T& value) {
    std::string text = value.ToText();
    Value(text);
    if (!isReading) return;
    auto parsed = T::Parse(text);
    if (!parsed) throw FieldError("expected a text of another form");
    value = *parsed;
}

template <class T> void Visitor::VisitReference(Ref<T>& value) {
    if (std::same_as<T, Object> || ClassKey<T>::info) return Reference(value, ClassKey<T>::info);
    if (isReading || value) throw Error("a referred class is not registered");
}

template <class T> void Visitor::VisitOptional(std::optional<T>& value) {
    if (!Optional(value.has_value())) {
        if (isReading) value.reset();
        return;
    }
    if (!value) value.emplace();
    Visit(*value);
}

template <class T> void Visitor::VisitPtr(Ptr<T>& value) {
    if (!Optional(bool(value))) {
        if (isReading) value = nullptr;
        return;
    }
    // What the file leaves out keeps the values that the owner gave it.
    if (!value) value = Make<T>();
    Visit(*value);
}

template <class T> void Visitor::VisitList(std::vector<T>& list) {
    if (!isReading) {
        BeginList(list.size());
        for (size_t i = 0; i < list.size(); ++i) {
            EnterElement(i);
            Leaving leaving{*this};
            if constexpr (std::same_as<T, bool>) {
                bool value = list[i];
                Visit(value);
            } else {
                Visit(list[i]);
            }
        }
        EndList();
        return;
    }
    size_t size = BeginList(0);
    list.clear();
    list.reserve(size);
    for (size_t i = 0; i < size; ++i) {
        EnterElement(i);
        Leaving leaving{*this};
        T element{};
        if constexpr (FieldTypes::Record<T> || FieldTypes::isPtr<T>) {
            try {
                Visit(element);
            } catch (const FieldError& error) {
                Skipped(error);
                continue;
            }
        } else {
            Visit(element);
        }
        if constexpr (FieldTypes::isPtr<T>)
            if (!element) continue;
        list.push_back(std::move(element));
    }
    EndList();
}

template <class T> void Visitor::VisitElements(T& array) {
    size_t size = std::min(BeginList(array.size()), array.size());
    for (size_t i = 0; i < size; ++i) {
        EnterElement(i);
        Leaving leaving{*this};
        Visit(array[i]);
    }
    EndList();
}

template <class Map> void Visitor::VisitMap(Map& map) {
    using Key = std::remove_const_t<typename decltype(map.begin())::value_type::first_type>;
    constexpr bool isText = std::same_as<Key, std::string>;
    std::vector<std::string> keys = BeginMap();
    if (isReading) {
        map.clear();
        for (const std::string& key : keys) {
            EnterKey(key);
            Leaving leaving{*this};
            if constexpr (isText)
                Visit(map[key]);
            else
                Visit(map[Key(std::atoll(key.c_str()))]);
        }
    } else {
        for (auto& [key, value] : map) {
            if constexpr (isText)
                EnterKey(key);
            else
                EnterKey(std::to_string(int64_t(key)));
            Leaving leaving{*this};
            Visit(value);
        }
    }
}

template <class T> void Visitor::Visit(T& value) {
    using namespace FieldTypes;
    if constexpr (std::same_as<T, bool> || std::same_as<T, double> || std::same_as<T, float> ||
                  std::same_as<T, std::string> || std::same_as<T, int64_t> || std::same_as<T, Color> ||
                  std::same_as<T, Json> || std::same_as<T, Curve> || std::same_as<T, Gradient> ||
                  std::same_as<T, SceneEvent>) {
        Value(value);
    } else if constexpr (std::integral<T>) {
        VisitNumber(value);
    } else if constexpr (std::is_enum_v<T>) {
        VisitEnum(value);
    } else if constexpr (TextForm<T>) {
        VisitText(value);
    } else if constexpr (std::same_as<T, Vec2> || std::same_as<T, Vec3> || std::same_as<T, Vec4>) {
        Numbers({&value.x, size_t(T::length())});
    } else if constexpr (std::same_as<T, Rect>) {
        float numbers[] = {value.min.x, value.min.y, value.size.x, value.size.y};
        Numbers(numbers);
        value = {{numbers[0], numbers[1]}, {numbers[2], numbers[3]}};
    } else if constexpr (isRef<T>) {
        VisitReference(value);
    } else if constexpr (isAsset<T>) {
        Asset(value, ClassKey<typename Target<T>::Type>::info);
    } else if constexpr (isLink<T>) {
        Link(value, ClassKey<typename Target<T>::Type>::info);
    } else if constexpr (isOptional<T>) {
        VisitOptional(value);
    } else if constexpr (isPtr<T>) {
        VisitPtr(value);
    } else if constexpr (isList<T>) {
        VisitList(value);
    } else if constexpr (isArray<T>) {
        VisitElements(value);
    } else if constexpr (isMap<T>) {
        VisitMap(value);
    } else {
        static_assert(Record<T>, "a field of this type cannot be visited: give the record a FIELDS list");
        BeginRecord();
        value.VisitFields(*this);
        EndRecord();
    }
}
