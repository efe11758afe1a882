#include "tests/content/TextCheck.h"
#include "services/backend/Values.h"
#include "tests/content/ContentCheck.h"
#include <functional>
#include <regex>

static std::string Attribute(const std::string& element, const std::string& name) {
    size_t begin = element.find(" " + name + "=\"");
    if (begin == std::string::npos) return "";
    begin += name.size() + 3;
    return element.substr(begin, element.find('"', begin) - begin);
}

void TextCheck::Run() const {
    Languages();
    TextsAskedFor();
    Messages();
    Policies();
}

void TextCheck::Languages() const {
    std::map<std::string, Json> languages;
    for (const std::string& code : LanguageCodes()) {
        languages[code] = File("localization/" + code + "_localization.json");
        Expect(TextOf(languages[code], "LanguageIso6391") == code, code + ": the file says another language");
    }
    ExpectSameTexts("texts", languages);
    Expect(content.files.contains("localization/en_credits.txt"), "no credits");

    std::map<std::string, std::string> groupOf;
    for (auto& [group, texts] : languages["en"]["Strings"].Members())
        for (auto& [key, text] : texts.Members()) {
            Expect(key == LowerCase(key) && group == LowerCase(group), key + ": text keys are in lower case");
            auto [entry, isNew] = groupOf.emplace(key, group);
            Expect(isNew, key + " stands in " + entry->second + " and " + group);
        }
    auto expectNames = [&](const char* list, const std::set<std::string>& keys) {
        std::set<std::string> named = Keys(std::string("texts, ") + list, languages["en"][list], "Key");
        for (const std::string& key : keys) Expect(named.contains(key), key + " has no name in " + list);
        for (const std::string& key : named)
            Expect(keys.contains(key), key + " in " + list + " does not exist");
    };
    expectNames("Unicars", cars);
    expectNames("Accessories", items);
}

// What code and scenes look up by a fixed key, so that no player ever sees one.
void TextCheck::TextsAskedFor() const {
    // ("key") or ("group", "key"); a key that is put together is known only when the game runs.
    static const std::regex lookUp(R"re(\(\s*"([^"]+)"\s*(?:\)|,\s*"([^"]+)"\s*[,)]))re");
    for (const std::string call : {"GetLozalizedString", "Localized"})
        for (auto& [name, source] : content.sources)
            for (size_t at = source.find(call); at != std::string::npos; at = source.find(call, at + 1)) {
                std::string arguments = source.substr(at + call.size(), 200);
                std::smatch match;
                if (!std::regex_search(arguments, match, lookUp, std::regex_constants::match_continuous))
                    continue;
                if (match[2].matched)
                    ExpectText(LowerCase(match[2]), LowerCase(match[1]));
                else
                    ExpectText(LowerCase(match[1]));
            }
    auto forEach = [this](const std::string& start, const std::function<void(const std::string&)>& look) {
        for (auto& [name, scene] : content.scenes)
            for (size_t at = scene.find(start); at != std::string::npos; at = scene.find(start, at + 1))
                look(scene.substr(at, scene.find('>', at) - at));
    };
    auto expect = [this](const std::string& key, const std::string& group) {
        size_t slash = key.find('/');
        if (slash != std::string::npos)
            ExpectText(LowerCase(key.substr(slash + 1)), LowerCase(key.substr(0, slash)));
        else if (!key.empty())
            ExpectText(LowerCase(key), LowerCase(group));
    };
    forEach("LocalizedText",
            [&](auto& element) { expect(Attribute(element, "key"), Attribute(element, "group")); });
    std::set<std::string> parameters;
    forEach("<param ", [&](auto& element) {
        if (Attribute(element, "component") == "LocalizedTextItem")
            parameters.insert(Attribute(element, "name"));
    });
    forEach("<instance ", [&](auto& element) {
        for (const std::string& parameter : parameters) expect(Attribute(element, parameter.c_str()), "");
    });
}

void TextCheck::Messages() const {
    auto expectTexts = [&](const std::string& name, const Json& texts) {
        std::map<std::string, Json> languages;
        for (const std::string& code : LanguageCodes()) languages[code] = texts[code];
        ExpectSameTexts(name, languages);
        // The game takes this letter for a sign of broken text and eats what follows.
        Expect(!Contains(texts.ToText(), "\u00C3"), name + " holds the letter \u00C3");
    };
    const Json& replies = File("backend/messages.json")["replies"];
    for (const Json& message : File("backend/messages.json")["inbox"].Items()) {
        expectTexts("message " + TextOf(message, "key"), message["texts"]);
        for (auto& [key, value] : message["reward"].Members())
            Expect(std::set<std::string>{"greens", "tools", "xp", "toolboxId", "accessoryKey", "unicarKey",
                                         "color"}
                       .contains(key),
                   "message " + TextOf(message, "key") + " has a reward that the game cannot read");
        Expect(!message.Has("replyToYes") ||
                   Keys("replies", replies, "key").contains(TextOf(message, "replyToYes")),
               "message " + TextOf(message, "key") + " has an unknown reply");
    }
    for (const Json& reply : replies.Items()) expectTexts("message " + TextOf(reply, "key"), reply["texts"]);
    for (auto& [key, message] : File("backend/messages.json")["pushed"].Members())
        expectTexts("message " + key, message);

    int welcomes = 0;
    for (const Json& announcement : File("serverfiles/announcements.json")["Announcements"].Items()) {
        welcomes += TextOf(announcement, "Type") == "Welcome";
        std::string picture = "delivery/announcements/images/" + TextOf(announcement, "BackgroundFilename");
        Expect(content.files.contains(picture), "no picture " + picture);
        Json texts;
        for (const Json& language : announcement["Languages"].Items())
            texts[TextOf(language, "Iso6391")] = language;
        expectTexts("announcement", texts);
    }
    Expect(welcomes == 1, "one announcement says welcome");
}

// The built-in policies and those that are downloaded are the same texts.
void TextCheck::Policies() const {
    for (std::string name : {"tos", "pp"}) {
        std::string address = Text(File("backend/account.json")["policies"][name]);
        const Json& builtIn = File("serverfiles/policy_" + name + ".json");
        Expect(Whole(builtIn, "version") >= 1 &&
                   TextOf(builtIn, "data") == content.texts["delivery/" + address],
               "policy_" + name + ".json and delivery/" + address + " differ");
    }
}
