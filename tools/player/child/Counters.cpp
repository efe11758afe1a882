#include "tools/player/child/Counters.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/ui/MVResources.h"
#include "services/StandIns.h"
#include "services/backend/Values.h"
#include <map>

namespace {

using Amounts = std::map<std::string, int64_t>;

Amounts HeldByBackend(const Json& player) {
    Amounts amounts;
    for (const char* key : {"greens", "tools", "slots", "xp"}) amounts[key] = Whole(player, key);
    for (const char* list : {"parts_wallet", "inventory"})
        for (auto& [key, amount] : player[list].Members())
            amounts[list + (" " + key)] = amount.Int().value_or(0);
    for (const Json& car : player["cars"].Items()) amounts["car " + IdOf(car)] = 1;
    return amounts;
}

Amounts HeldByGame(const GSPlayer& player) {
    Amounts amounts{{"greens", player.greens},
                    {"tools", player.tools},
                    {"slots", player.slots},
                    {"xp", player.driver_progression ? player.driver_progression->xp : 0}};
    for (auto& [key, amount] : player.parts_wallet.Members())
        amounts["parts_wallet " + key] = amount.Int().value_or(0);
    for (auto& [key, amount] : MVManagers::instance->mvPlayerinventory->playerInventory)
        amounts["inventory " + key] = amount;
    for (auto& car : MVCarHandler::playerCarlist)
        amounts["car " + car->carData->gsID()] += !car->IsScrapped();
    return amounts;
}

std::string CheckBar(RessourcesIcons kind, int amount) {
    Object& counter = *MVResources::instance->GetRessourcesTransform(kind).Parent();
    std::string shown = counter.Find("Label")->Get<Text>()->GetText();
    if (shown == MVResources::FormatAsDigits(amount, 99999)) return "";
    return "the bar shows " + shown + " " + counter.name + " for " + std::to_string(amount) + "\n";
}

}

std::string Counters::Differences() {
    Ptr<GSPlayer> player = MVManagers::MyPlayer();
    if (!player) return "nobody is signed in\n";
    Amounts backend = HeldByBackend(StandIns::Running().backend.world.ReadPlayer(player->player_id));
    Amounts game = HeldByGame(*player);
    for (auto& [name, amount] : backend) game.try_emplace(name, 0);
    std::string lines;
    for (auto& [name, amount] : game)
        if (amount != backend[name])
            lines += "the game counts " + std::to_string(amount) + " " + name + ", the backend " +
                     std::to_string(backend[name]) + "\n";
    return lines + CheckBar(RessourcesIcons::GREENS, player->greens) +
           CheckBar(RessourcesIcons::TOOLS, player->tools);
}
