#include "tests/content/ContentPart.h"
#include "game/core/localization/Language.h"
#include "services/backend/Values.h"
#include "tests/content/ContentCheck.h"
#include <algorithm>
#include <regex>

// Every text of a language by its place, such as "Strings/shop/greens" or "Unicars/pebble/Name".
static void Flatten(const Json& json, const std::string& place, std::map<std::string, std::string>& texts) {
    if (json.IsText()) texts[place] = *json.Text();
    for (auto& [key, member] : json.Members())
        Flatten(member, place.empty() ? key : place + "/" + key, texts);
    for (size_t i = 0; i < json.Items().size(); ++i) {
        const Json& item = json[i];
        std::string id = item.Members().empty() ? "" : item.Members()[0].second.Text().value_or("");
        Flatten(item, place + "/" + (id.empty() ? std::to_string(i) : id), texts);
    }
}

// "{0}", "[NAME]" and "<b>" of a text, in order, since languages place them differently.
static std::vector<std::string> Placeholders(const std::string& text) {
    std::vector<std::string> found;
    for (size_t begin = 0; (begin = text.find_first_of("{[<", begin)) != std::string::npos; ++begin) {
        size_t end = text.find_first_of("}]>", begin);
        found.push_back(text.substr(begin, end == std::string::npos ? end : end - begin + 1));
    }
    std::ranges::sort(found);
    return found;
}

static std::set<std::string> KeysOf(const Json& list, std::string_view key) {
    std::set<std::string> keys;
    for (const Json& entry : list.Items()) keys.insert(TextOf(entry, key));
    keys.erase("");
    return keys;
}

ContentPart::ContentPart(ContentCheck& content)
    : content(content), cars(KeysOf(File("serverfiles/unicars.json")["Unicars"], "Uni_key")),
      tracks(KeysOf(File("serverfiles/tracks.json")["Tracks"], "Key")),
      items(KeysOf(File("serverfiles/accessories.json")["Accessories"], "Key")) {}

std::vector<std::string> ContentPart::LanguageCodes() {
    std::vector<std::string> codes;
    for (const EnumName& language : NamesOf(Language()))
        codes.push_back(LowerCase(std::string(language.name)));
    return codes;
}

std::string ContentPart::LowerCase(std::string text) {
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return std::tolower(c); });
    return text;
}

const Json& ContentPart::File(const std::string& name) const {
    static const Json none;
    auto file = content.data.find(name);
    return file == content.data.end() ? none : file->second;
}

void ContentPart::Expect(bool holds, const std::string& miss) const {
    if (!holds) content.misses.push_back(miss);
}

void ContentPart::ExpectText(const std::string& key, const std::string& group) const {
    const Json& groups = File("localization/en_localization.json")["Strings"];
    auto has = [&](const Json::Member& entry) {
        return (group.empty() || entry.first == group) && entry.second.Has(key);
    };
    Expect(std::ranges::any_of(groups.Members(), has),
           "no text for " + (group.empty() ? "" : group + "/") + key);
}

void ContentPart::ExpectSameTexts(const std::string& where,
                                  const std::map<std::string, Json>& languages) const {
    std::map<std::string, std::map<std::string, std::string>> all;
    for (auto& [code, json] : languages) Flatten(json, "", all[code]);
    for (auto& [code, texts] : all) {
        std::string name = where + " in " + code + ": ";
        Expect(!texts.empty(), name + "nothing there");
        for (auto& [place, text] : all["en"]) {
            auto other = texts.find(place);
            if (other == texts.end())
                Expect(false, name + "no " + place);
            else
                Expect(Placeholders(text) == Placeholders(other->second) &&
                           text.empty() == other->second.empty(),
                       name + place + " is blank or has other placeholders than in en");
        }
        for (auto& [place, text] : texts)
            Expect(all["en"].contains(place), name + place + " is not there in en");
    }
}

void ContentPart::ExpectCar(const std::string& where, const Json& car) const {
    static const std::regex color("[0-9A-F]{6}");
    std::string type = Text(car.Has("unicar") ? car["unicar"] : car["UniqueCarKey"]);
    Expect(cars.contains(type), where + " has an unknown car " + type);
    Expect(std::regex_match(TextOf(car, "color"), color),
           where + ": the colour of " + type + " is not RRGGBB");
    for (const Json& item : car["accessories"].Items())
        Expect(items.contains(Text(item)), where + ": " + type + " wears an unknown item " + Text(item));
}

std::set<std::string> ContentPart::Keys(const std::string& where, const Json& list,
                                        std::string_view key) const {
    std::set<std::string> keys;
    for (const Json& entry : list.Items()) {
        std::string value = Text(entry[key]);
        Expect(!value.empty() && keys.insert(value).second,
               where + ": " + std::string(key) + " \"" + value + "\" is empty or stands there twice");
    }
    Expect(!keys.empty(), where + " is empty");
    return keys;
}
