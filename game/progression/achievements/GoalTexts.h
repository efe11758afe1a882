#pragma once
#include "engine/core/Ptr.h"
#include "engine/core/time/DateTime.h"
#include "game/data/collections/CollectionRecords.h"

struct ToolboxContentAmount;

// What the player reads about a goal of an achievement.
namespace GoalTexts {

// Distances and speeds come in the player's unit, the goal as a round number. The counter is scaled to it, so
// that both meet when the goal is reached.
int ShownGoal(const MetadataCollectionAchievement& achievement, int goalValue);
int ShownCounter(const MetadataCollectionAchievement& achievement, int goalValue, int counter);

// The goal's description with its placeholders filled: with tags and pictures, or as plain text.
std::string AchievementDescription(const Guid& achievementId, const Guid& goalId, int goalValue);
std::string AchievementDescriptionRaw(const Guid& achievementId, const Guid& goalId, int goalValue);

// "Racing"
std::string GroupName(AchievementGroup group);

// What reaching the goal brings.
Ptr<ToolboxContentAmount>
CreateToolboxContentFromAchievement(const MetadataCollectionAchievement& achievement,
                                    const MetadataCollectionAchievementGoal& goal,
                                    std::optional<DateTime> collectedAt);

}
