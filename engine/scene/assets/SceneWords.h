#pragma once
#include <string>
#include <vector>

// The values that stand in a scene file's attributes.
namespace SceneWords {

// None of the parts is empty.
std::vector<std::string> Split(const std::string& text, const char* separators);
std::vector<float> Numbers(const std::string& text);
bool Truth(const std::string& text);

}
