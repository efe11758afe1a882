/*
 * Shows the parts of a car type and, once the card is up, a ring that slides out and fills.
 * SetToParts prepares the ring's values, while OnMovedUp only reveals and animates it, so the card
 * has to be filled before it rises.
 */
#include "game/progression/toolbox/cards/ToolboxCard_Parts.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/garage/widgets/CarNameAndTag.h"
#include "game/garage/widgets/LevelCircle.h"
#include "game/progression/toolbox/opening/ToolboxVisualizer.h"
#include "game/ui/MVMessage.h"
#include "game/ui/items/ItemLook.h"

REGISTER_COMPONENT(ToolboxCard_Parts, ToolboxCard);

void ToolboxCard_Parts::SetToParts(const std::string& unikey, int amount) {
    ToolboxCard::SetToParts(unikey, amount);
    // Done before the check below, so the ring has its values even for an unknown car type.
    _levelCircle->SetToShopCar(unikey, amount, false, MVMessage::instance->toolboxVisualizer->IsInRecord());
    const MVManagers& hub = *MVManagers::instance;
    bool isKnown = hub.mvUnicarManager->HasUnicar(unikey);
    _carNameAndTag->object->SetActive(isKnown);
    _tagBackground->SetEnabled(isKnown);
    if (!isKnown) return;
    // SetRarity expects a number one lower than the car's own: a Rarity of 3 is passed as 2.
    SetRarity(hub.mvUnicarManager->GetUnicarByKey(unikey)->Rarity - 1);
    ItemLook::ShowCarType(*_carImage, unikey);
    _carNameAndTag->SetToUnicar(unikey);
    _carNameAndTag->SetFitInParent();
    const CarTag& tag = hub.mvCarhandler->GetCarTagFromUniKey(unikey);
    _tagBackground->SetSprite(tag.tagSprite);
    _tagBackground->SetColor(tag.tagColor);
}

void ToolboxCard_Parts::OnMovedUp() {
    MVSoundManager::Play(&MVSoundManager::ss_ToolboxCountParts);
    Object& ring = *_levelCircle->object;
    ring.SetActive(true);
    // The ring drops 100 units, from 60 to -40, in 0.3 seconds or in SKIP_TIME for a hurried card.
    // Its fill starts only when it has arrived.
    ring.GetRect().SetAnchoredY(60);
    Tweens::MoveAnchoredY(ring, -40, Hurried(0.3f)).With(Ease::QuadOut).Unscaled().OnComplete([this] {
        _levelCircle->SetToolboxFillEffect(Hurried(0.5f));
    });
}
