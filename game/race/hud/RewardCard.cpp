#include "game/race/hud/RewardCard.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/shell/sound/MVSoundManager.h"
#include "game/ui/resources/RessourceFlights.h"

REGISTER_COMPONENT(RewardCard);

void RewardCard::HandOut(RessourcesIcons type, int amount) {
    picture->SetSprite(type == RessourcesIcons::GREENS ? greensSprite : toolsSprite);
    amountText->SetText("x" + std::to_string(amount));
    Tweens::Call(this, 2, [=, this] {
        AddToPlayer(type, amount);
        MVSoundManager::Play(&MVSoundManager::ss_ToolboxOpenCount, 1.25f);
        RessourceFlights& flights = *MVResources::instance->flights;
        flights.Spawn3DRessource(
            {.type = type, .amount = amount, .from = picture->object, .delayMin = 0.8f, .delayMax = 1.2f});
        flights.DisableMoveUpRessourcesAfter(999);
    });
}

void RewardCard::AddToPlayer(RessourcesIcons type, int amount) {
    if (type == RessourcesIcons::GREENS)
        MVResources::AddGreensToPlayer(amount, 1.5f);
    else
        MVResources::AddToolsToPlayer(amount, 1.5f);
}

// Nothing flies on over the next scene.
void RewardCard::OnDestroyed() {
    if (MVResources::instance) MVResources::instance->flights->DisableMoveUpRessourcesAfter(0);
}
