#include "game/progression/achievements/AchievementProgress.h"
#include "engine/scene/Object.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/progression/achievements/AchievementProgressBar.h"

REGISTER_COMPONENT(AchievementProgress);

void AchievementProgress::OnEnabled() {
    for (auto& bar : progressBars) bar->SetToAchievementGroup();
    SetMorfAmount(_lastMorf, true);
}

static int CountOf(const OrderedMap<AchievementGroup, int>& counts, AchievementGroup group) {
    return counts.contains(group) ? counts.at(group) : 0;
}

void AchievementProgress::SetProgressAmount(const OrderedMap<AchievementGroup, int>& collected) {
    auto totals = MVManagers::instance->mvAchievementManager->GetAchievementTypesCount();
    for (size_t i = 0; i < progressBars.size(); ++i) {
        AchievementGroup group = progressBars[i]->achievementGroup;
        progressBars[i]->SetAmount(CountOf(collected, group), CountOf(totals, group), float(i) * 0.2f);
    }
}

void AchievementProgress::SetMorfAmount(float morph, bool forced) {
    morph = Clamp01(morph);
    if (std::exchange(_lastMorf, morph) == morph && !forced) return;
    float inset = Lerp(_undocketLeftRight, _dockedLeftRight, morph);
    background->GetRect().SetLeftInset(inset);
    background->GetRect().SetRightInset(inset);
    object->GetRect().SetHeight(Lerp(_undockedHeight, _dockedHeight, morph));
    for (auto& bar : progressBars) bar->SetMorfAmount(morph, forced);
    for (auto& image : _barImages) image->SetAlpha(Clamp01(2 * morph - 1));
}

std::optional<AchievementGroup> AchievementProgress::EnabledGroup() const {
    for (auto& bar : progressBars)
        if (bar->IsChosen()) return bar->achievementGroup;
    return {};
}

void AchievementProgress::DisableProgressBarsBaseOnGroup(AchievementGroup group) {
    for (auto& bar : progressBars)
        if (bar->achievementGroup != group) bar->SetChosen(false);
}

void AchievementProgress::DisableAllProgressBars() {
    for (auto& bar : progressBars) bar->SetChosen(false);
}
