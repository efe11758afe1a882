#include "game/progression/levels/track/DriverProgressionLevelUI.h"
#include "engine/scene/Object.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/data/colors/ColorHandler.h"
#include "game/progression/levels/track/DriverProgressionRewardsUI.h"
#include "game/progression/levels/track/RewardButtonPool.h"
#include <algorithm>

REGISTER_COMPONENT(DriverProgressionLevelUI);

static constexpr float PulledBeyondEnd = 2000; // so far the colours of the track's ends reach

void DriverProgressionLevelUI::SetToSection(const TrackPlan::Section& newSection, bool isLast,
                                            RewardButtonPool& buttonPool) {
    section = newSection;
    pool = &buttonPool;
    groups.resize(section.stops.size());
    object->name = "Level" + std::to_string(Number());
    object->GetRect().SetAnchoredY(-section.top);
    object->GetRect().SetHeight(section.bottom - section.top);

    auto& rainbow = MVManagers::instance->colorHandler->colorRainbow;
    SetBackgroundImageColor(rainbow.at(size_t(Number()) % rainbow.size()));
    startLine->SetActive(Number() == 0);
    if (Number() == 0) SetToLvl0();
    if (isLast) SetToLvl99();
}

void DriverProgressionLevelUI::SetBackgroundImageColor(const Color& color) {
    _backgroundImage->SetColor(color);
}

void DriverProgressionLevelUI::SetToLvl0() {
    _backgroundImage->object->GetRect().SetInsets(0, -PulledBeyondEnd, 0, 0);
}

void DriverProgressionLevelUI::SetToLvl99() {
    float below = Number() == 0 ? PulledBeyondEnd : 0; // the track's only level
    _backgroundImage->object->GetRect().SetInsets(0, -below, 0, -PulledBeyondEnd);
}

void DriverProgressionLevelUI::DestroyALevelObj() {
    for (size_t i = 0; i < groups.size(); ++i) RemoveLevelStep(i);
    object->Destroy();
}

void DriverProgressionLevelUI::UpdateCurrentPosition(const View& view) {
    CheckVisibility(view);
    PopInNextGroup(view);
    StickHeader(view);
}

void DriverProgressionLevelUI::CheckVisibility(const View& view) {
    for (size_t i = 0; i < groups.size(); ++i) {
        const TrackStop& stop = section.stops[i];
        bool isWanted = stop.IsLevelReward() || (stop.depth > view.top - view.height / 2 &&
                                                 stop.depth < view.top + view.height + TrackPlan::LineHeight);
        if (!isWanted)
            RemoveLevelStep(i);
        else if (!groups[i])
            CreateLevelStep(i, stop.depth >= view.seenFrom || stop.State() != RewardState::NOTCOLLECTED);
    }
}

void DriverProgressionLevelUI::CreateLevelStep(size_t index, bool prePopped) {
    const TrackStop& stop = section.stops[index];
    Object& group =
        (stop.IsLevelReward() ? levelRewardsTemplate : stepRewardsTemplate)->Instantiate(rewardsParent.Get());
    group.GetRect().SetAnchoredY(section.top - stop.depth);
    group.MakeFirst(); // the level's number stays in front
    groups[index] = group.Get<DriverProgressionRewardsUI>();
    groups[index]->SetToStop(stop, *pool, prePopped);
}

void DriverProgressionLevelUI::RemoveLevelStep(size_t index) {
    if (groups[index]) groups[index]->Remove(*pool);
}

void DriverProgressionLevelUI::PopInNextGroup(const View& view) {
    for (auto& group : groups)
        if (group && group->GetStop().depth >= view.seenFrom && group->PopIn()) return;
}

// The number stays at the top of the view, until that of the level below pushes it out.
void DriverProgressionLevelUI::StickHeader(const View& view) {
    constexpr float BelowEdge = 68, HeaderHeight = 124;
    float room = section.bottom - section.top - HeaderHeight;
    groups.front()->SetHeaderOffset(std::clamp(view.top + BelowEdge - section.top, 0.0f, room));
}

void DriverProgressionLevelUI::SetXPAmount(float earned, float claimed) {
    SetXPAmountToBar(*_prefillRT, earned);
    SetXPAmountToBar(*_xpRT, claimed);
}

void DriverProgressionLevelUI::SetXPAmountToBar(Object& bar, float amount) const {
    bar.SetActive(amount > 0);
    bar.GetRect().SetHeight(section.bottom + section.GetYPosForXpAmount(amount));
}
