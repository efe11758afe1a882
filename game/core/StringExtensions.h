#pragma once
#include <string>

namespace StringExtensions {

// Empty, or nothing but white space.
inline bool IsBlank(const std::string& s) { return s.find_first_not_of(" \t\r\n") == std::string::npos; }

// A keyed hash as Base64; without a salt the build's own is taken.
std::string ToHash(const std::string& s, const std::string& salt = "");

}
