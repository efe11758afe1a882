#include "game/data/player/PlayerAchievements.h"
#include "game/core/MVManagers.h"
#include "game/data/collections/MVAchievementManager.h"
#include <algorithm>

static const MetadataCollectionAchievement* DefinitionOf(const PlayerAchievement& achievement) {
    return MVManagers::instance->mvAchievementManager->GetAchievementById(achievement.achievement_id);
}

void PlayerAchievement::OverwriteCounter(double newCounter) { counter = std::max(counter, newCounter); }

const PlayerAchievementGoal* PlayerAchievement::FindCollected(const Guid& goalId) const {
    auto found = std::ranges::find(goals, goalId.ToText(), &PlayerAchievementGoal::achievement_goal_id);
    return found == goals.end() ? nullptr : &*found;
}

DateTime PlayerAchievement::GetCollectedDateTime(const Guid& goalId) const {
    auto* goal = FindCollected(goalId);
    return goal ? DateTime::FromEpoch(goal->collected_at) : DateTime::UtcNow();
}

const PlayerAchievement::Goal* PlayerAchievement::GetCurrentGoal() const {
    auto* definition = DefinitionOf(*this);
    if (!definition || definition->Goals.empty()) return nullptr;
    for (const Goal& goal : definition->Goals)
        if (!HasCollectedGoal(goal.AchievementGoalId)) return &goal;
    return &definition->Goals.back();
}

PlayerAchievement::PlayerAchievementStatus
PlayerAchievement::GetAchievementGoalStatus(const Goal* goal) const {
    using enum PlayerAchievementStatus;
    if (!goal) return UNKNOWN;
    if (MVManagers::instance->mvAchievementManager->IsAchievementLocked(achievement_id)) return LOCKED;
    if (HasCollectedGoal(goal->AchievementGoalId)) return COLLECTED;
    return GetCounter() < goal->Value ? NORMAL : READYTOCLAIM;
}

bool PlayerAchievement::HasCollectedAllGoals() const {
    auto* definition = DefinitionOf(*this);
    return definition && !definition->Goals.empty() &&
           HasCollectedGoal(definition->Goals.back().AchievementGoalId);
}

const PlayerAchievement::Goal* PlayerAchievement::GetMatchingGoalForPopin(double lower, double upper) const {
    if (auto* definition = DefinitionOf(*this))
        for (const Goal& goal : definition->Goals)
            if (lower <= goal.Value && goal.Value <= upper) return &goal;
    return GetCurrentGoal();
}
