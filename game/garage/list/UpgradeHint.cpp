#include "game/garage/list/UpgradeHint.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/ui/TooltipsHandler.h"

// Above the buttons lie the car's name and its stats, which the player is just reading.
static std::pair<ToolTipAnchor, float> PlaceOf(UpgradeHint hint) {
    if (hint == UpgradeHint::UPGRADE4) return {ToolTipAnchor::TOP, 65};
    return {ToolTipAnchor::BUTTOM, 40};
}

void ShowUpgradeHint(UpgradeHint hint, Object& target, const Object* row, Object* room) {
    if (!MVOnboarding::ShouldShowPostTooltip(hint)) return;
    auto [anchor, offset] = PlaceOf(hint);
    auto tooltip = TooltipsHandler::ShowTooltip(
        Localized("onboarding_" + Culture::Invariant().ToLower(NameOf(hint))), target);
    if (row && room) tooltip.SetRoomBelow(*row, *room);
    tooltip.SetAnchor(anchor).SetOffset(offset).SetFollowTargetPosition(true, false).SetDelay(1).Start();
}
