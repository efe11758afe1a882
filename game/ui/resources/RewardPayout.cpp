#include "game/ui/resources/RewardPayout.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/ui/MVResources.h"
#include "game/ui/resources/RessourceFlights.h"
#include <algorithm>

bool RewardPayout::PayFrom(const Ref<Object>& source) const {
    constexpr float CountWait = 1.5f;
    auto fly = [&](RessourceFlights::Flight flight) {
        flight.amount = std::clamp(flight.amount, 0, 30);
        flight.from = source;
        flight.delayMin = 0.8f;
        flight.delayMax = 1.2f;
        MVResources::instance->flights->Spawn3DRessource(flight);
    };
    if (greens) {
        MVResources::AddGreensToPlayer(*greens, CountWait);
        fly({.type = RessourcesIcons::GREENS, .amount = *greens});
    }
    if (tools) {
        MVResources::AddToolsToPlayer(*tools, CountWait);
        fly({.type = RessourcesIcons::TOOLS, .amount = *tools});
    }
    if (greens || tools) MVSoundManager::PlayGainSounds(CountWait);
    if (!accessoryKey.empty()) {
        MVPlayerInventory::AddToNewInventory(accessoryKey);
        fly({.type = RessourcesIcons::ITEM, .yOffset = -50, .extra = accessoryKey});
    }
    return greens || tools || !accessoryKey.empty();
}
