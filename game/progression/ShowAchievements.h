#pragma once
#include "engine/scene/Component.h"
#include "game/data/PlayerAchievements.h"

// The achievements screen.
class ShowAchievements : public Component {
public:
    static inline Ref<ShowAchievements> instance;

    void AddToAchievementChangeList(const std::vector<Ptr<AchievementChanges>>&) {}
};
