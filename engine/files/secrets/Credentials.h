#pragma once
#include <string>

// Names, passwords and sessions, in a file that only the user can read, apart from preferences and data
// files.
namespace Credentials {

// Empty when there is none.
std::string Get(const std::string& key);
// Written at once; an empty text removes the entry. False when the file could not be written.
bool Set(const std::string& key, const std::string& value);
inline bool Remove(const std::string& key) { return Set(key, ""); }

}
