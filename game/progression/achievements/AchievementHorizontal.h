#pragma once
#include "engine/scene/Component.h"
#include <span>

class AchievementVisuals;
struct MetadataCollectionAchievement;

// A row of the list of achievements.
class AchievementHorizontal : public Component {
public:
    // The first ones, as many as it has cells.
    void SetToAchievements(std::span<const MetadataCollectionAchievement* const> achievements);
    // Its cells appear one after the other, once until it is reset.
    void Pop();
    void ResetShouldPop() { shouldPop = true; }

private:
    bool shouldPop = true;
    std::vector<Ref<AchievementVisuals>> _achievementVisuals;

    SCENE_FIELDS(_achievementVisuals)
};
