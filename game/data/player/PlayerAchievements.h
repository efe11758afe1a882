#pragma once
#include "engine/core/time/DateTime.h"
#include "engine/files/Guid.h"
#include "game/data/collections/CollectionRecords.h"

// A goal whose reward the player has collected.
struct PlayerAchievementGoal {
    std::string achievement_goal_id; // in lower case
    int64_t collected_at = -1;

    FIELDS(achievement_goal_id, collected_at)
};

// How far the player has come with one achievement.
struct PlayerAchievement {
    enum class PlayerAchievementStatus { UNKNOWN, NORMAL, READYTOCLAIM, COLLECTED, LOCKED };
    using Goal = MetadataCollectionAchievementGoal;

    Guid achievement_id;
    std::string player_id;
    double counter = 0;
    std::vector<PlayerAchievementGoal> goals;

    int GetCounter() const { return int(counter); }
    // Only upwards.
    void OverwriteCounter(double newCounter);
    bool HasCollectedGoal(const Guid& goalId) const { return FindCollected(goalId) != nullptr; }
    DateTime GetCollectedDateTime(const Guid& goalId) const;

    // The first goal not collected yet, else the last one; none for an unknown achievement.
    const Goal* GetCurrentGoal() const;
    PlayerAchievementStatus GetAchievementStatus() const {
        return GetAchievementGoalStatus(GetCurrentGoal());
    }
    PlayerAchievementStatus GetAchievementGoalStatus(const Goal* goal) const;
    bool HasCollectedAllGoals() const;
    // The goal that was passed on the way from one count to another, else the current one.
    const Goal* GetMatchingGoalForPopin(double lower, double upper) const;

    FIELDS(achievement_id, player_id, counter, goals)

private:
    const PlayerAchievementGoal* FindCollected(const Guid& goalId) const;
};

struct PlayerAchievements {
    std::vector<Ptr<PlayerAchievement>> playerAchievements;

    FIELDS(playerAchievements)
};

// Progress that the backend has just counted.
struct AchievementChanges {
    Guid achievement_id;
    double counter = 0, new_counter = 0;

    int GetCounter() const { return int(counter); }
    int GetNewCounter() const { return int(new_counter); }

    FIELDS(achievement_id, counter, new_counter)
};
