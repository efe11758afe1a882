#pragma once
#include "engine/core/Ref.h"
#include "engine/core/math/Math.h"
#include "engine/scene/Object.h"

// A value of an object that clips can move: its place, its active flag, or a scene field of its components.
class Property {
public:
    // Raises an error when the object has nothing of that name.
    Property(Object& object, std::string_view name);

    // Numbers, vectors, colours and flags alike.
    Vec4 Read() const;
    void Write(const Vec4& value) const;
    bool IsFlag() const { return isFlag; }
    // Angles read back differ from those set.
    bool IsAngle() const;
    bool IsAlive() const { return object && (place || component); }

    friend bool operator==(const Property& a, const Property& b) {
        return a.object == b.object && a.place == b.place && a.component == b.component && a.field == b.field;
    }

private:
    struct Place;
    static const Place places[];

    Ref<Object> object;
    const Place* place = nullptr;
    Ref<Component> component;
    std::string field;
    bool isFlag = false;
};
