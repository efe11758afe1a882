#include "game/garage/list/UpgradeHint.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/ui/TooltipsHandler.h"

void ShowUpgradeHint(UpgradeHint hint, Object& target) {
    if (!MVOnboarding::ShouldShowPostTooltip(hint)) return;
    TooltipsHandler::ShowTooltip(Localized("onboarding_" + Culture::Invariant().ToLower(NameOf(hint))),
                                 target)
        .SetAnchor(ToolTipAnchor::TOP)
        .SetOffset(hint == UpgradeHint::UPGRADE1 ? 40 : 65)
        .SetFollowTargetPosition(true, false)
        .SetDelay(1)
        .Start();
}
