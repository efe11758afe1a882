#pragma once
#include "engine/core/time/DateTime.h"
#include "engine/files/Guid.h"
#include "game/data/Enums.h"

// Entries of the game-data collections, as the backend publishes them.

struct MetadataCollectionAccessory {
    Guid AccessoryId;
    std::string Key, Type;
    int Rarity = 0;
    std::optional<int> Group;

    GameVehicleAccessoryType GetBackendAccessoryType() const;

    FIELDS(AccessoryId, Key, Type, Rarity, Group)
};

// Between the words of the format and the types; exact in letter case.
struct GameVehicleAccessoryUtilities {
    static GameVehicleAccessoryType MapGameSparksAccessoryTypeToBackendType(std::string_view word);
    // Empty for a type without a word.
    static std::string MapGameVehicleAccessoryTypeToGameSparksType(GameVehicleAccessoryType type);
};

struct MetadataCollectionToolboxPart {
    int Parts = 0;

    FIELDS(Parts)
};

struct MetadataCollectionToolboxParts {
    Ptr<MetadataCollectionToolboxPart> R1, R2, R3, R4, R5, R6;

    FIELDS(R1, R2, R3, R4, R5, R6)
};

struct MetadataCollectionToolboxItems {
    int R1 = 0, R2 = 0, R3 = 0, R4 = 0, R5 = 0, R6 = 0;

    FIELDS(R1, R2, R3, R4, R5, R6)
};

struct MetadataCollectionToolbox {
    Guid ToolboxId;
    DbToolboxType Type = DbToolboxType::Unknown;
    std::optional<int> Toolbox_id, Toolcabinet_id;
    int Tools_min = 0, Tools_max = 0, Greens_min = 0, Greens_max = 0;
    Ptr<MetadataCollectionToolboxParts> Parts;
    Ptr<MetadataCollectionToolboxItems> Items;

    FIELDS(ToolboxId, Type, Toolbox_id, Toolcabinet_id, Tools_min, Tools_max, Greens_min, Greens_max, Parts,
           Items)
};

struct MetadataCollectionTrack {
    std::string Key;
    double Length = 0;
    GameVehicleTag Tag = GameVehicleTag::Unknown;
    std::optional<int> RequiredVersionMajor, RequiredVersionMinor;
    std::vector<TrackVariant> Variants;

    FIELDS(Key, Length, Tag, RequiredVersionMajor, RequiredVersionMinor, Variants)
};

struct MetadataCollectionDriverProgressionLevelReward {
    std::optional<int> ToolboxID, Xp, Greens, Tools, Workshop, UnicarIDUnlock, Slots;
    std::string Item, Gameplay;

    FIELDS(ToolboxID, Xp, Greens, Tools, Workshop, UnicarIDUnlock, Slots, Item, Gameplay)
};

struct MetadataCollectionDriverProgressionLevelStep {
    int Step = 0; // counted over all levels
    std::vector<MetadataCollectionDriverProgressionLevelReward> Rewards;

    FIELDS(Step, Rewards)
};

struct MetadataCollectionAchievementGoal {
    Guid AchievementGoalId;
    int Value = 0;
    std::string GoogleId;
    std::optional<int> RewardToolbox, RewardGreens, RewardTools, RewardXp;
    std::string RewardAccessory, RewardUnicar;

    FIELDS(AchievementGoalId, Value, GoogleId, RewardToolbox, RewardGreens, RewardTools, RewardXp,
           RewardAccessory, RewardUnicar)
};

struct MetadataCollectionAchievement {
    int Sorting = 0;
    std::string InternalName, IconFilename;
    Guid AchievementId;
    std::optional<Guid> PrecedingAchievementId;
    AchievementCategory Category = AchievementCategory::Unknown;
    AchievementGroup Group = AchievementGroup::Unknown;
    std::vector<MetadataCollectionAchievementGoal> Goals;

    FIELDS(Sorting, InternalName, IconFilename, AchievementId, PrecedingAchievementId, Category, Group, Goals)
};

struct MetadataCollectionSettingsVehiclePerformanceStatScalingEntry {
    int Stat = 0;  // upper bound of the present value
    int Value = 0; // added by one point

    FIELDS(Stat, Value)
};

struct MetadataCollectionSettingsVehiclePerformanceStatScaling {
    using Entries = std::vector<MetadataCollectionSettingsVehiclePerformanceStatScalingEntry>;
    Entries AccelerationScaling, TopSpeedScaling, HandlingScaling;

    FIELDS(AccelerationScaling, TopSpeedScaling, HandlingScaling)
};

struct MetadataCollectionSettingsVehiclePerformance {
    int Version = 0;
    MetadataCollectionSettingsVehiclePerformanceStatScaling StatScaling;

    FIELDS(Version, StatScaling)
};
