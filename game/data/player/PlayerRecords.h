#pragma once
#include "engine/core/time/DateTime.h"
#include "game/data/Enums.h"
#include "game/data/cars/CarData.h"

// Players as the backend tells of them. Times are epoch milliseconds.

// Division standing.
struct RacePerformance {
    int rank = 0;
    float score = 0, p_score = -1;
    int score_rank = 0;

    int Rank() const { return score_rank; }
    int CurrentBoostPercentage() const;

    FIELDS(rank, score, p_score, score_rank)
};

struct BasePlayer {
    std::string display_name, displayName; // the backend's answers differ in which one they send
    std::string facebook, player_id, profile_image_url;
    int xp = 0;

    const std::string& PlayerDisplayName() const { return displayName.empty() ? display_name : displayName; }
    // The signed-in player.
    bool IsDevicePlayer() const;
    std::string ProfileImageUrl() const;

    FIELDS(display_name, displayName, facebook, player_id, profile_image_url, xp)
};

// What a friend did last.
struct Social {
    std::string socialType; // "RACE" or "SCAN"
    std::string raceName, raceKey;
    std::optional<int> racePosition = -1;
    int64_t timeStamp = 0;
    std::string uni_key;

    // Empty after a day.
    std::string GetSocialString() const;

    FIELDS(socialType, raceName, raceKey, racePosition, timeStamp, uni_key)
};

struct FriendPlayer : BasePlayer {
    bool online = false;
    int level = 0;
    int64_t lastSeen = 0;
    std::optional<int64_t> friendsSince;
    std::string requestId;
    Ptr<Social> social;
    Ptr<RacePerformance> race_performance;

    FIELDS_AFTER(BasePlayer, online, level, lastSeen, friendsSince, requestId, social, race_performance)
};

struct PlayerStats {
    std::string player_id;
    int cars_available = 0, cars_scraped = 0, cars_total = 0, races_won = 0, races_total = 0,
        missions_completed = 0;

    FIELDS(player_id, cars_available, cars_scraped, cars_total, races_won, races_total, missions_completed)
};

// Claimed achievement goals by group.
struct PlayerAchievementStats {
    int Managing = 0, Racing = 0, Collecting = 0, Social = 0;

    OrderedMap<AchievementGroup, int> GetAchievementDictionary() const;
    static OrderedMap<AchievementGroup, int> GetEmptyAchievementDictionary();

    FIELDS(Managing, Racing, Collecting, Social)
};

// A player's profile.
struct PlayerInformation {
    Ptr<FriendPlayer> player;
    std::vector<Ptr<CarData>> carList;
    Ptr<PlayerStats> playerStats;
    Ptr<PlayerAchievementStats> playerAchievements;

    FIELDS(player, carList, playerStats, playerAchievements)
};
