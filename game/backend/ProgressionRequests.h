#pragma once
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"

class Json;
enum class AchievementCategory;

// What the player earns besides races: scanner charges, missions, achievements and driver levels.
class ProgressionRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    // Counts that only the game can make.
    void FrontEndAchievementSetValue(AchievementCategory parm, int value);

    // Answers that may also come with the player's record.
    void OnGetScannerSlots(const Json& data);
    void OnGetScanStreak(const Json& data);
    void OnGetPlayerAchievements(const Json& data);
};
