#include "game/progression/levels/ClaimedReward.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Template.h"
#include "engine/scene/motion/Tween.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/progression/toolbox/opening/ToolboxVisualizer.h"
#include "game/progression/toolbox/stage/ToolboxGraphics.h"
#include "game/ui/MVMessage.h"
#include "game/ui/resources/RessourceFlights.h"

static constexpr float ClaimFlightTime = 1.5f;

// Its greens and tools fly out of it.
static void OpenToolbox(RessourceFlights& flights, Object& origin, const Toolbox& toolbox) {
    flights.DisableMoveUpRessourcesAfter(2.5f);
    auto model = MVMessage::instance->toolboxVisualizer->Get3DToolboxPrefab(toolbox.toolbox_id);
    Object& box = flights.SpawnModel(*model, origin, -50, 0.4f);
    box.transform.SetLocalEuler({30, 145, 350});
    box.Get<ToolboxGraphics>()->OpenToolbox({});
    box.Get<ToolboxGraphics>()->DisableShadow();
    Tweens::Call(&box, 0.5f, [=, &flights, from = Ref(&origin)] {
        if (toolbox.greens > 0) flights.Spawn3DRessource({RessourcesIcons::GREENS, toolbox.greens, from, 40});
        if (toolbox.ToolsTotal() > 0)
            flights.Spawn3DRessource({RessourcesIcons::TOOLS, toolbox.ToolsTotal(), from, 40});
    }).Unscaled();
    Tweens::Scale(box, 0, 0.15f).Delay(2.35f).With(Ease::QuadIn).Unscaled().OnComplete([&box] {
        box.Destroy();
    });
}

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
        if (origin) OpenToolbox(flights, *origin, *reward.toolbox);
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
