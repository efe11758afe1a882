#include "game/progression/levels/track/XPMarker.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/progression/levels/track/TrackPlan.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"

REGISTER_COMPONENT(XPMarker);

void XPMarker::SetCurrentXP(const TrackPlan& plan, bool instant) {
    PlayerDriverProgressionLevel& player = *MVManagers::MyPlayer()->driver_progression;
    int toLevel = player.GetCurrentUnclaimedLevel();
    float toShare = toLevel > plan.LastLevel() ? 1 : Clamp01(player.GetCurrentUnclaimedXPPercent());
    toLevel = std::min(toLevel, plan.LastLevel());
    if (instant) {
        _lastUnclaimedLevel = toLevel;
        _lastUnclaimedPercent = toShare;
    } else if (!MVMessage::IsShowingMessage()) {
        Advance(toLevel, toShare);
    }

    const TrackPlan::Section& section = plan.SectionOf(_lastUnclaimedLevel);
    object->GetRect().SetAnchoredY(section.GetYPosForXpAmount(_lastUnclaimedPercent));
    auto& record = *section.stops.front().level;
    SetXPAmount(
        int(std::nearbyint(record.BaseLevelXP() + _lastUnclaimedPercent * float(record.Xp_to_next_level))));
}

void XPMarker::SetXPAmount(int amount) {
    if (std::exchange(_unclaimedXPValue, amount) != amount)
        _currentXPTmp->SetText(FillText("<sprite=42>{0:N0}", amount));
}

void XPMarker::Advance(int toLevel, float toShare) {
    float pace = Clamp01(float(Clock::FrameTime()) * 4);
    bool isInLevel = _lastUnclaimedLevel == toLevel;
    _lastUnclaimedPercent = Lerp(_lastUnclaimedPercent, isInLevel ? toShare : 1.0f, pace);
    if (isInLevel || _lastUnclaimedPercent < 0.99f) return;
    _lastUnclaimedLevel = toLevel;
    _lastUnclaimedPercent = 0;
}

float XPMarker::Depth() const { return -object->GetRect().AnchoredPosition().y; }

float XPMarker::PassedOf(int otherLevel) const {
    return Clamp01(float(_lastUnclaimedLevel - otherLevel) + _lastUnclaimedPercent);
}

void XPMarker::Bttn_YourXP() {
    TooltipsHandler::ShowTooltip(Localized("driverprogression_yourxp"), *object)
        .SetAnchor(ToolTipAnchor::TOP)
        .SetOffset(30)
        .StartBriefly();
}
