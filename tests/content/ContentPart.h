#pragma once
#include "engine/files/Json.h"
#include <map>
#include <set>
#include <string>
#include <vector>

class ContentCheck;

// What the parts of the check have in common: what they look up, and how they complain.
class ContentPart {
public:
    explicit ContentPart(ContentCheck& content);

protected:
    // Of all languages that the game knows, in its order.
    static std::vector<std::string> LanguageCodes();

    static std::string Text(const Json& json) { return json.Text().value_or(""); }
    static std::string LowerCase(std::string text);
    static bool Contains(const std::string& text, std::string_view part) {
        return text.find(part) != std::string::npos;
    }

    const Json& File(const std::string& name) const;
    void Expect(bool holds, const std::string& miss) const;
    void ExpectText(const std::string& key, const std::string& group = "") const;
    void ExpectSameTexts(const std::string& where, const std::map<std::string, Json>& languages) const;
    void ExpectCar(const std::string& where, const Json& car) const;
    // All keys of a list; one that is missing or stands there twice is a miss.
    std::set<std::string> Keys(const std::string& where, const Json& list, std::string_view key) const;

    ContentCheck& content;
    const std::set<std::string> cars, tracks, items; // all that there are
};
