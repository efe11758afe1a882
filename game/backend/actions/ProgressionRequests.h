#pragma once
#include "engine/core/Event.h"
#include "engine/core/Ptr.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"
#include "game/data/player/PlayerDriverProgression.h"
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

    struct Claim {
        int step = 0, reward = 0;
        bool isLevel = false;
        std::vector<DriverProgressionReward> rewards;
    };
    int highestLoadedLevelSent = -1; // up to which the player has looked at the level track

    Event<const Claim&> onClaimed;
    Event<const DriverProgressionClaimAllReward&> onClaimedAll;
    Event<> onScannerSlots; // they were counted anew

    void GetScannerSlots(Callback<> onGetSlots = {});
    // For greens.
    void RechargeScannerSlots(Callback<> onComplete, OnFailed onError);

    void MissionsGetCurrent();
    // onComplete is told which one it was.
    void MissionsCompletOrSkipeMission(const std::string& playerMissionId, bool skip,
                                       Callback<const std::string&, const Ptr<GenericReward>&> onComplete,
                                       OnFailed onError);

    void GetPlayerAchievements(Callback<> onComplete = {}, OnFailed onError = {});
    // Counts that only the game can make.
    void FrontEndAchievementSetValue(AchievementCategory parm, int value);
    void CollectAchievementGoal(const Guid& achievementId, const Guid& goalId, OnReward onComplete,
                                OnFailed onError);

    // A reward by its step, or level, and its place there.
    void ClaimDriverProgressionStep(int step, int reward, OnFailed onError);
    void ClaimDriverProgressionLevel(int step, int reward, OnFailed onError);
    void ClaimDriverProgressionAll(OnFailed onError);
    void ResetDriverProgression();

    // Answers that may also come with the player's record.
    void OnGetScannerSlots(const Json& data);
    void OnGetScanStreak(const Json& data);
    void OnGetPlayerAchievements(const Json& data);

private:
    void OnClaimed(const Json& data, int step, int reward, bool isLevel);
    void OnClaimedAll(const Json& data);
    BackendCall::Handler WhenNotClaimed(const OnFailed& onError) const;
};
