#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/Component.h"
#include "game/data/ToolboxContentAmount.h"
#include "game/data/player/PlayerAchievements.h"

// The achievements screen.
class ShowAchievements : public Component {
public:
    static inline Ref<ShowAchievements> instance;

    bool IsShowing() const { return false; }
    void ShowPlayerAchievements(bool /*isOwn*/, const Guid& /*achievementId*/) {}
    void Bttn_HidePlayerAchievements() {}
    static Color GetAchievementGroupColor(AchievementGroup) { return {1, 0.72f, 0.12f}; }
    // What reaching the goal brings.
    static Ptr<ToolboxContentAmount>
    CreateToolboxContentFromAchievement(const MetadataCollectionAchievement&,
                                        const MetadataCollectionAchievementGoal&,
                                        std::optional<DateTime> /*collectedAt*/) {
        return Make<ToolboxContentAmount>();
    }
    // The medal on show changes to another goal of its achievement.
    void SetMedalToGoal(const Guid&, const MetadataCollectionAchievementGoal&) {}
    void AddToAchievementChangeList(const std::vector<Ptr<AchievementChanges>>&) {}
};
