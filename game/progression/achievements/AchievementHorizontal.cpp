/*
 * Fills a row's fixed cells with achievements and lets them appear one by one.
 */
#include "game/progression/achievements/AchievementHorizontal.h"
#include "engine/scene/Object.h"
#include "game/progression/achievements/AchievementVisuals.h"

REGISTER_COMPONENT(AchievementHorizontal);

void AchievementHorizontal::SetToAchievements(
    std::span<const MetadataCollectionAchievement* const> achievements) {
    for (size_t i = 0; i < _achievementVisuals.size(); ++i) {
        // Spare cells are switched off, so a reused row shows nothing from its earlier place.
        _achievementVisuals[i]->object->SetActive(i < achievements.size());
        if (i < achievements.size()) _achievementVisuals[i]->SetToAchievement(*achievements[i]);
    }
}

void AchievementHorizontal::Pop() {
    // The exchange clears the flag, so repeated calls do nothing until ResetShouldPop. The cells
    // get 0, 0.05, 0.1 and so on.
    if (!std::exchange(shouldPop, false)) return;
    for (size_t i = 0; i < _achievementVisuals.size(); ++i) _achievementVisuals[i]->Pop(float(i) / 20);
}
