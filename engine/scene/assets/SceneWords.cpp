#include "engine/scene/assets/SceneWords.h"
#include "engine/core/Fields.h"
#include <algorithm>
#include <charconv>

std::vector<std::string> SceneWords::Split(const std::string& text, const char* separators) {
    std::vector<std::string> parts;
    for (size_t start = 0; start <= text.size();) {
        size_t end = std::min(text.find_first_of(separators, start), text.size());
        if (end > start) parts.push_back(text.substr(start, end - start));
        start = end + 1;
    }
    return parts;
}

std::vector<float> SceneWords::Numbers(const std::string& text) {
    std::vector<float> numbers;
    for (const std::string& part : Split(text, " ,")) {
        float number = 0;
        if (std::from_chars(part.data(), part.data() + part.size(), number).ptr != part.data() + part.size())
            throw FieldError("\"" + part + "\" is no number");
        numbers.push_back(number);
    }
    return numbers;
}

bool SceneWords::Truth(const std::string& text) {
    if (text != "true" && text != "false") throw FieldError("\"" + text + "\" is neither true nor false");
    return text == "true";
}
