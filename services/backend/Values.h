#pragma once
#include "engine/files/Json.h"
#include <algorithm>
#include <utility>

// In milliseconds, as all times of the backend.
inline constexpr int64_t Minute = 60'000, Hour = 60 * Minute, DayLength = 24 * Hour;

// Values of a document by key. What is missing, or of another type, reads as 0, empty or false.
inline int64_t Whole(const Json& object, std::string_view key, int64_t missing = 0) {
    return object[key].Int64().value_or(missing);
}
inline double Real(const Json& object, std::string_view key, double missing = 0) {
    return object[key].Number().value_or(missing);
}
inline std::string TextOf(const Json& object, std::string_view key) {
    return object[key].Text().value_or("");
}
inline bool Flag(const Json& object, std::string_view key) { return object[key].Bool().value_or(false); }

inline void Add(Json& object, std::string_view key, int64_t amount) {
    object[key] = Whole(object, key) + amount;
}

// Ids of the backend's own records are written {"_id": {"$oid": "..."}}.
inline std::string IdOf(const Json& record) { return TextOf(record["_id"], "$oid"); }
inline Json AsId(std::string id) { return Json{{"$oid", std::move(id)}}; }

// The first element whose key holds this value.
inline const Json* FindBy(const Json& list, std::string_view key, const Json& value) {
    for (const Json& item : list.Items())
        if (item[key] == value) return &item;
    return nullptr;
}
inline Json* FindBy(Json& list, std::string_view key, const Json& value) {
    return const_cast<Json*>(FindBy(std::as_const(list), key, value));
}
inline bool Holds(const Json& list, const Json& value) {
    for (const Json& item : list.Items())
        if (item == value) return true;
    return false;
}
inline bool RemoveFirst(Json& list, const Json& value) {
    auto& items = list.EditItems();
    auto place = std::find(items.begin(), items.end(), value);
    if (place == items.end()) return false;
    items.erase(place);
    return true;
}
