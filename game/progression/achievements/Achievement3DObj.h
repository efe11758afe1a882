#pragma once
#include "game/progression/achievements/AchievementVisualsBase.h"

class Renderer;

// An achievement as a medal.
class Achievement3DObj : public AchievementVisualsBase {
public:
    void SetToAchievement(const MetadataCollectionAchievement& achievement) override;
    // Another goal of the same achievement.
    void SetToSpeceficGoal(const MetadataCollectionAchievement& achievement,
                           const MetadataCollectionAchievementGoal& goal);

private:
    void SetAchievementToStatus(PlayerAchievement::PlayerAchievementStatus status);

    Ref<Renderer> _renderer; // its first material is the edge's, the second the face's
    Ref<Object> _popObj;

    SCENE_FIELDS(_renderer, _popObj)
};
