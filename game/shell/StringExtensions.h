#pragma once
#include <string>

namespace StringExtensions {

// A keyed hash as Base64; without a salt the build's own is taken.
std::string ToHash(const std::string& s, const std::string& salt = "");

}
