#pragma once
#include "engine/files/Json.h"
#include <optional>
#include <string>

// Named, typed values, for the tables of what the game tells its backend and the analytics services.
namespace Attributes {

template <class T> struct Attribute {
    using Value = T;
    const char* name;
};
struct Text : Attribute<std::string> {};
struct OptionalText : Attribute<std::optional<std::string>> {}; // not sent when there is none
struct Whole : Attribute<int64_t> {};                           // flags too
struct Real : Attribute<double> {};
struct Object : Attribute<Json> {};

}
