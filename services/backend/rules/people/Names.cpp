#include "services/backend/rules/people/Names.h"
#include "engine/core/text/Culture.h"
#include "services/backend/Values.h"
#include <algorithm>

static std::string LowerCase(const std::string& text) { return Culture::Invariant().ToLower(text); }

bool Names::IsRude(const Content& content, const std::string& text) {
    // Whole words only, so that an innocent name that holds one by chance passes.
    std::string words = " " + text + " ";
    std::ranges::replace_if(words, [](unsigned char c) { return c < 128 && !std::isalnum(c); }, ' ');
    words = LowerCase(words);
    return std::ranges::any_of(content.rudeWords, [&](const std::string& word) {
        return words.find(" " + word + " ") != std::string::npos;
    });
}

bool Names::IsTaken(const World& world, const std::string& name, const std::string& playerId) {
    std::string wanted = LowerCase(name);
    for (const std::string& document : world.store.Names("player-")) {
        const Json& player = world.store.Read(document);
        if (TextOf(player, "id") != playerId && LowerCase(TextOf(player, "displayName")) == wanted)
            return true;
    }
    return std::ranges::any_of(world.content.madeUpPlayers.Items(), [&](const Json& player) {
        return LowerCase(TextOf(player, "displayName")) == wanted;
    });
}
