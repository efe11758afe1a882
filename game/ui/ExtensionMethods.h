#pragma once
#include <string>

namespace ExtensionMethods {

// The first letter as a capital.
std::string Capitalize(const std::string& text);

}
