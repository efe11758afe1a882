#include "game/progression/levels/ClaimedReward.h"
#include "engine/scene/Object.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/ui/MVMessage.h"
#include "game/ui/resources/RessourceFlights.h"

static constexpr float ClaimFlightTime = 1.5f;

void ClaimedReward::Play(const DriverProgressionReward& reward, Object* origin, bool fast) {
    constexpr int MostIcons = 30;
    RessourceFlights& flights = *MVResources::instance->flights;
    auto fly = [&](int icons, float yOffset = 0) {
        flights.Spawn3DRessource({.type = reward.ThisRewardType(),
                                  .amount = icons,
                                  .from = origin,
                                  .yOffset = yOffset,
                                  .extra = reward.item,
                                  .delayMin = 0.8f,
                                  .delayMax = 1.2f});
    };
    switch (reward.ThisRewardType()) {
    case RessourcesIcons::CARS:
        if (reward.slots > 0) { // a workshop brings none
            fly(reward.slots);
            ++MVManagers::MyPlayer()->driver_progression->garage_slots;
        }
        return MVSoundManager::Play(&MVSoundManager::ss_ToolboxOpenAccessory);
    case RessourcesIcons::GREENS:
        fly(std::min(reward.greens, MostIcons));
        MVResources::AddGreensToPlayer(reward.greens, ClaimFlightTime);
        return MVSoundManager::PlayGainSounds(ClaimFlightTime);
    case RessourcesIcons::TOOLS:
        fly(std::min(reward.tools / 10, MostIcons));
        MVResources::AddToolsToPlayer(reward.tools, ClaimFlightTime);
        return MVSoundManager::PlayGainSounds(ClaimFlightTime);
    case RessourcesIcons::TOOLBOX:
        if (!reward.toolbox) return;
        if (!fast) return MVMessage::instance->ShowToolbox(reward.toolbox, {});
        for (const std::string& key : reward.toolbox->accessories) MVPlayerInventory::AddToNewInventory(key);
        if (origin) flights.Spawn3DToolbox(*origin, *reward.toolbox);
        MVResources::AddToolboxToPlayer(*reward.toolbox, ClaimFlightTime);
        return MVSoundManager::PlayGainSounds(ClaimFlightTime);
    case RessourcesIcons::ITEM:
        MVPlayerInventory::AddToNewInventory(reward.item);
        fly(1, -50);
        return MVSoundManager::Play(&MVSoundManager::ss_ToolboxOpenAccessory);
    default:
        return;
    }
}
