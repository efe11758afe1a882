#include "game/race/hud/RewardCard.h"
#include "engine/render/Camera.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/shop/MVShop.h"
#include "game/ui/resources/RessourceFlights.h"

REGISTER_COMPONENT(RewardCard);

void RewardCard::HandOut(RessourcesIcons type, int amount) {
    card = &MVShop::SpawnObjCustom(type, std::to_string(amount));
    MVResources::instance->flights->SpawnCustom3DObj(*card);
    card->transform.SetLocalEuler({0, 180, 0});
    Tweens::Call(this, 2, [=, this] {
        AddToPlayer(type, amount);
        MVSoundManager::Play(&MVSoundManager::ss_ToolboxOpenCount, 1.25f);
        RessourceFlights& flights = *MVResources::instance->flights;
        flights.Spawn3DRessource(
            {.type = type, .amount = amount, .from = object, .delayMin = 0.8f, .delayMax = 1.2f});
        flights.DisableMoveUpRessourcesAfter(999);
    });
}

void RewardCard::AddToPlayer(RessourcesIcons type, int amount) {
    if (type == RessourcesIcons::GREENS)
        MVResources::AddGreensToPlayer(amount, 1.5f);
    else
        MVResources::AddToolsToPlayer(amount, 1.5f);
}

// The card covers this place, whatever shape the screen has.
void RewardCard::OnLateUpdate() {
    if (!card) return;
    constexpr float Distance = 20, CardHeight = 3;
    const Camera& camera = MVResources::instance->flights->GetMoveUpRessourcesCamera();
    auto behind = [&](float y) {
        return camera.FromPixels(Vec3(Vec2(GetTransform().PointToWorld({0, y, 0})), Distance));
    };
    card->transform.SetPosition(behind(0));
    card->transform.SetLocalScale(glm::distance(behind(0), behind(object->GetRect().Size().y)) / CardHeight);
}

// Nothing flies on over the next scene.
void RewardCard::OnDestroyed() {
    if (card) card->Destroy();
    if (MVResources::instance) MVResources::instance->flights->DisableMoveUpRessourcesAfter(0);
}
