#pragma once
#include <optional>
#include <string>

class InputField;

// What players may call themselves and their cars.
class NameRules {
public:
    static constexpr int lettersMin = 4, lettersMax = 40;

    // Drops every character that names may not hold.
    static std::string CheckString(const std::string& text);
    // The same for what is being typed; the caret keeps its place among the letters.
    static void FilterField(InputField& field);
    // What is wrong with a name, in the player's language.
    static std::optional<std::string> CheckFinalString(const std::string& text);
};
