#include "game/data/player/MVXPHandler.h"
#include "game/core/MVManagers.h"
#include "game/data/player/GSPlayer.h"
#include <algorithm>

void MVXPHandler::AddToPlayer(int amount) {
    if (auto player = MVManagers::MyPlayer(); player && player->driver_progression)
        player->driver_progression->xp += amount;
}

void MVXPHandler::EnqueXP(int amount, const std::string& text) {
    if (amount == 0) return;
    AddToPlayer(amount);
    xpQueue.push_back({text, amount});
}

void MVXPHandler::AddTempXP(int amount, const std::string& fromID) {
    if (amount == 0) return;
    AddToPlayer(amount);
    tempAddXPs.push_back({fromID, amount});
}

const MVXPHandler::XPTempAdd* MVXPHandler::GetTempXP(const std::string& fromID) {
    auto found = std::ranges::find(tempAddXPs, fromID, &XPTempAdd::fromID);
    return found == tempAddXPs.end() ? nullptr : &*found;
}

void MVXPHandler::RemoveTempXP(const std::string& fromID) {
    auto found = std::ranges::find(tempAddXPs, fromID, &XPTempAdd::fromID);
    if (found != tempAddXPs.end()) tempAddXPs.erase(found);
}

void MVXPHandler::RemoveAllTempXP(const std::string& fromID) {
    std::erase_if(tempAddXPs, [&](const XPTempAdd& add) { return add.fromID == fromID; });
}

float MVXPHandler::TotalMinusXP() {
    int total = 0;
    for (auto& add : xpQueue) total += add.xpAmount;
    for (auto& add : tempAddXPs) total += add.amount;
    return float(total);
}

void MVXPHandler::ClearAll() {
    xpQueue.clear();
    tempAddXPs.clear();
}
