#pragma once
#include <optional>
#include <string>

class InputField;

// What players may call themselves and their cars.
namespace NameRules {

constexpr int lettersMin = 4, lettersMax = 40;

// Drops every character that names may not hold.
std::string CheckString(const std::string& text);
// The same for what is being typed; the caret keeps its place among the letters.
void FilterField(InputField& field);
// What is wrong with a name, in the player's language.
std::optional<std::string> CheckFinalString(const std::string& text);

}
