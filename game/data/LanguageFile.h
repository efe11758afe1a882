#pragma once
#include "engine/core/Fields.h"
#include "engine/files/Guid.h"

struct LanguageFileAccessory {
    std::string Key, Name;

    FIELDS(Key, Name)
};

struct LanguageFileUnicar {
    std::string Key, Name, Description;

    FIELDS(Key, Name, Description)
};

struct LanguageFileAchievementGoal {
    Guid AchievementGoalId;
    std::string Name, Description;

    FIELDS(AchievementGoalId, Name, Description)
};

struct LanguageFileAchievement {
    Guid AchievementId;
    std::vector<LanguageFileAchievementGoal> Goals;

    FIELDS(AchievementId, Goals)
};

// All texts of one language.
struct LanguageFile {
    using Group = OrderedMap<std::string, std::string>;

    std::string LanguageIso6391;
    int Version = 0;
    // Without a list of Accessories or Unicars, the one that was loaded before stays.
    std::optional<OrderedMap<std::string, Group>> Strings; // by group and key, both in lower case
    std::optional<std::vector<LanguageFileAccessory>> Accessories;
    std::optional<std::vector<LanguageFileAchievement>> Achievements;
    std::optional<std::vector<LanguageFileUnicar>> Unicars;

    FIELDS(LanguageIso6391, Version, Strings, Accessories, Achievements, Unicars)
};
