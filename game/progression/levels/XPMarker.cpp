#include "game/progression/levels/XPMarker.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "game/backend/GSPlayer.h"
#include "game/progression/levels/TrackPlan.h"
#include "game/shell/MVManagers.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"

REGISTER_COMPONENT(XPMarker);

void XPMarker::SetCurrentXP(const TrackPlan& plan, bool instant) {
    PlayerDriverProgressionLevel& player = *MVManagers::MyPlayer()->driver_progression;
    int toLevel = player.GetCurrentUnclaimedLevel();
    float toShare = toLevel > plan.LastLevel() ? 1 : Clamp01(player.GetCurrentUnclaimedXPPercent());
    toLevel = std::min(toLevel, plan.LastLevel());
    if (instant) {
        level = toLevel;
        share = toShare;
    } else if (!MVMessage::IsShowingMessage()) {
        Advance(toLevel, toShare);
    }

    const TrackPlan::Section& section = plan.SectionOf(level);
    object->GetRect().SetAnchoredY(-section.meter.At(share));
    auto& record = *section.stops.front().level;
    int xp = int(std::nearbyint(record.BaseLevelXP() + share * float(record.Xp_to_next_level)));
    if (std::exchange(shownXP, xp) != xp) _currentXPTmp->SetText(FillText("<sprite=42>{0:N0}", xp));
}

void XPMarker::Advance(int toLevel, float toShare) {
    float pace = Clamp01(float(Clock::FrameTime()) * 4);
    if (level == toLevel) {
        share = Lerp(share, toShare, pace);
    } else if (share = Lerp(share, 1.0f, pace); share >= 0.99f) {
        level = toLevel;
        share = 0;
    }
}

float XPMarker::Depth() const { return -object->GetRect().AnchoredPosition().y; }

float XPMarker::PassedOf(int otherLevel) const { return Clamp01(float(level - otherLevel) + share); }

void XPMarker::Bttn_YourXP() {
    TooltipsHandler::ShowTooltip(Localized("driverprogression_yourxp"), *object)
        .SetAnchor(ToolTipAnchor::TOP)
        .SetOffset(30)
        .SetFollowTargetPosition(true, true)
        .SetAutodisable(3)
        .Start();
}
