#pragma once
#include "engine/core/DateTime.h"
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

// All texts of one language. What a file leaves out keeps the texts that were there.
struct LanguageFile {
    using Group = OrderedMap<std::string, std::string>;

    Guid Id, LanguageId;
    std::string LanguageIso6391, LanguageName;
    int Version = 0;
    DateTime GeneratedTime;
    std::string GeneratedBy;
    std::optional<OrderedMap<std::string, Group>> Strings; // by group and key, both in lower case
    std::optional<std::vector<LanguageFileAccessory>> Accessories;
    std::optional<std::vector<LanguageFileAchievement>> Achievements;
    std::optional<std::vector<LanguageFileUnicar>> Unicars;

    FIELDS(Id, LanguageId, LanguageIso6391, LanguageName, Version, GeneratedTime, GeneratedBy, Strings,
           Accessories, Achievements, Unicars)
};
