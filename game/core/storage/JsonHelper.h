#pragma once
#include "engine/files/Records.h"
#include "game/core/MVDebug.h"
#include <typeinfo>

namespace JsonHelper {

void LogFailure(const std::type_info& expected);

// None for an empty text; none and a line in the log for one that is no such record.
template <class T> Ptr<T> SafeDeserializeObject(const std::string& json) {
    if (json.empty()) return nullptr;
    auto parsed = Json::Parse(json);
    if (parsed && parsed->IsNull()) return nullptr;
    Ptr<T> record = parsed ? Records::FromJson<T>(*parsed) : nullptr;
    if (!record) LogFailure(typeid(T));
    return record;
}

}
