/*
 * Adds a count to the card once it is up. The total is stored when the card is filled, and CountUp
 * sends it to the visualizer's counter. Both the hurried path and the delayed call from OnMovedUp
 * lead to CountUp, and whichever comes first does the work.
 */
#include "game/progression/toolbox/cards/ToolboxCard_Greens.h"
#include "engine/scene/motion/Tween.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/progression/toolbox/opening/ToolboxVisualizer.h"
#include "game/ui/MVMessage.h"
#include "game/ui/resources/RessourceFlights.h"

REGISTER_COMPONENT(ToolboxCard_Greens, ToolboxCard);

void ToolboxCard_Greens::SetToRessource(RessourcesIcons type, int amount, std::optional<int> boostAmount) {
    ToolboxCard::SetToRessource(type, amount, boostAmount);
    // An amount of 20 with a boost of 5 ends at 25; without a boost the amount itself is the end.
    endValue = amount + boostAmount.value_or(0);
}

void ToolboxCard_Greens::OnFastForward() {
    ToolboxCard::OnFastForward();
    // Counts at once. A delayed call that OnMovedUp has set up meanwhile finds countedUp true and
    // returns.
    CountUp();
}

void ToolboxCard_Greens::OnMovedUp() {
    Tweens::Call(this, 0.1f, [this] { CountUp(); }).Unscaled();
}

void ToolboxCard_Greens::CountUp() {
    if (std::exchange(countedUp, true)) return;
    // Nothing flies from a card that was hurried or has already left; its amount is still counted
    // in.
    bool isFlying = !_didFastForward && !_movedOut;
    if (isFlying)
        MVResources::instance->flights->Spawn3DRessource({.type = cardType,
                                                          .amount = endValue,
                                                          .from = _positionRT,
                                                          .yOffset = flightOffset,
                                                          .delayMin = 0.2f,
                                                          .delayMax = 0.4f});
    // Counter and sound share one wait, so they start together, 0.6 seconds after a flight begins
    // or at once without one.
    float wait = isFlying ? 0.6f : 0;
    MVMessage::instance->toolboxVisualizer->CountIn(cardType, endValue, wait);
    MVSoundManager::Play(&MVSoundManager::ss_ToolboxOpenCount, wait);
}
