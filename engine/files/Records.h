#pragma once
#include "engine/core/Fields.h"
#include "engine/files/Json.h"
#include <functional>

// Reads and writes records through their FIELDS lists. Keys are matched exactly first, then without letter
// case; unknown ones are ignored. A missing key, and null for what cannot be none, keeps the default.
// A value of a wrong type makes its record unreadable. A list leaves out such records, and holds none that is
// null.
namespace Records {

void Read(const Json& json, const std::function<void(Visitor&)>& visit);
Json Write(const std::function<void(Visitor&)>& visit);
void LogUnreadable(const FieldError& error);

// None, with a line in the log, when the record is unreadable.
template <class T> Ptr<T> FromJson(const Json& json) {
    if (json.IsNull()) return nullptr;
    auto record = Make<T>();
    try {
        Read(json, [&](Visitor& visitor) { visitor.Visit(*record); });
    } catch (const FieldError& error) {
        LogUnreadable(error);
        return nullptr;
    }
    return record;
}

template <class T> Json ToJson(const T& record) {
    return Write([&](Visitor& visitor) { visitor.Visit(const_cast<T&>(record)); });
}

}
