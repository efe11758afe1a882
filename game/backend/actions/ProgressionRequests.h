#pragma once
#include "engine/core/Ptr.h"
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"
#include <string>

class Guid;
class Json;
enum class AchievementCategory;
struct GenericReward;

// What the player earns besides races: scanner charges, missions, achievements and driver levels.
class ProgressionRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;
    using OnReward = Callback<const Ptr<GenericReward>&>; // may be none

    void GetScannerSlots(Callback<> onGetSlots = {});
    // For greens.
    void RechargeScannerSlots(Callback<> onComplete = {}, Callback<> onError = {});

    void MissionsGetCurrent();
    // onComplete is told which one it was.
    void MissionsCompletOrSkipeMission(const std::string& playerMissionId, bool skip,
                                       Callback<const std::string&, const Ptr<GenericReward>&> onComplete,
                                       Callback<> onError = {});

    void GetPlayerAchievements(Callback<> onComplete = {});
    // Counts that only the game can make.
    void FrontEndAchievementSetValue(AchievementCategory parm, int value);
    void CollectAchievementGoal(const Guid& achievementId, const Guid& goalId, OnReward onComplete,
                                Callback<> onError = {});

    // A reward by its step, or level, and its place there. The track shows the claim, if it is open.
    void ClaimDriverProgressionStep(int step, int reward);
    void ClaimDriverProgressionLevel(int step, int reward);
    void ClaimDriverProgressionAll();
    void ResetDriverProgression();

    // Answers that may also come with the player's record.
    void OnGetScannerSlots(const Json& data);
    void OnGetScanStreak(const Json& data);
    void OnGetPlayerAchievements(const Json& data);

private:
    void OnClaimed(const Json& data, int step, int reward, bool isLevel);
    void OnClaimedAll(const Json& data);
    void OnClaimFailed();
};
