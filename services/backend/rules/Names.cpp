#include "services/backend/rules/Names.h"
#include "services/backend/Values.h"
#include <algorithm>
#include <unicode/locid.h>
#include <unicode/unistr.h>

size_t Names::Length(std::string_view text) {
    return std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; });
}

std::string Names::LowerCase(const std::string& text) {
    std::string lower;
    icu::UnicodeString::fromUTF8(text).toLower(icu::Locale::getRoot()).toUTF8String(lower);
    return lower;
}

bool Names::IsRude(const Content& content, const std::string& text) {
    // Whole words only, so that an innocent name that holds one by chance passes.
    std::string words = " " + LowerCase(text) + " ";
    std::ranges::replace_if(
        words, [](unsigned char c) { return c < 128 && !std::isalnum(c); }, ' ');
    return std::ranges::any_of(content.rudeWords, [&](const std::string& word) {
        return words.find(" " + word + " ") != std::string::npos;
    });
}

bool Names::IsTaken(const World& world, const std::string& name, const std::string& playerId) {
    std::string wanted = LowerCase(name);
    for (const std::string& document : world.store.Names("player-")) {
        const Json& player = world.store.Read(document);
        if (Text(player, "id") != playerId && LowerCase(Text(player, "displayName")) == wanted) return true;
    }
    return std::ranges::any_of(world.content.madeUpPlayers.Items(), [&](const Json& player) {
        return LowerCase(Text(player, "displayName")) == wanted;
    });
}
