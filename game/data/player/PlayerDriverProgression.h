#pragma once
#include "game/data/Enums.h"
#include "game/data/cars/CarData.h"

// One reward of a step or level; absent parts are -1 or empty.
struct DriverProgressionReward {
    std::string car;
    int slots = -1, tools = -1, greens = -1, xp = -1, toolboxID = -1;
    Ptr<Toolbox> toolbox;
    std::string gameplay, item;
    bool claimed = false;
    int workshop = -1, unicarIDUnlock = -1;
    int stepID = -1, rewardID = -1;

    // For the screen that shows the claim.
    int amount = 0;

    // The first part that is there, XP aside.
    RessourcesIcons ThisRewardType() const;

    FIELDS(car, slots, tools, greens, xp, toolboxID, toolbox, gameplay, item, claimed, workshop,
           unicarIDUnlock, stepID, rewardID)
};

// Rewards that wait to be claimed: of a step, or of a level.
struct DriverProgressionStep {
    int step = -1;
    std::vector<DriverProgressionReward> rewards;

    // Where it lies on the track; see InstantiateUnclaimed.
    int level = -1;
    float percent = 0;

    bool IsAllClaimed() const;

    FIELDS(step, rewards, level, percent)
};

struct DriverProgressionClaimAllReward {
    std::vector<DriverProgressionReward> stepRewards, levelRewards;

    FIELDS(stepRewards, levelRewards)
};

struct DriverProgressionLevel {
    int level = -1;
    int xp_to_next_level = -1; // the XP that the level spans
    int total_xp = -1;         // at which it ends
    std::vector<DriverProgressionStep> level_steps;
    DriverProgressionStep level_rewards;

    float BaseLevelXP() const { return float(total_xp - xp_to_next_level); }
    float GetXPBetweenSteps() const { return float(xp_to_next_level) / float(level_steps.size() + 1); }

    FIELDS(level, xp_to_next_level, total_xp, level_steps, level_rewards)
};

// The signed-in player's place on the track of driver levels.
struct PlayerDriverProgressionLevel {
    using Steps = std::vector<DriverProgressionStep>;

    DriverProgressionLevel progression;
    int xp = 0;
    Steps unclaimedSteps, unclaimedLevelRewards; // in the order in which they are claimed
    int garage_slots = 0, workshop_level = 0, workshop_unlocks = 0;
    bool goneOverOnePercent = false; // the XP on screen has filled the step

    int GetRawLevel() const { return progression.level; }
    // The level shown: levels whose rewards wait are not reached yet.
    int GetLevel() const {
        return unclaimedLevelRewards.empty() ? progression.level : unclaimedLevelRewards.front().step;
    }
    bool HasUnlocked(int id) const { return workshop_unlocks >= id; }
    int AmountOfUnclaimedRewards() const { return int(unclaimedSteps.size() + unclaimedLevelRewards.size()); }
    bool ShouldHighlight() const { return AmountOfUnclaimedRewards() > 0 || goneOverOnePercent; }

    // Without the gains that wait to be shown.
    float CurrentLevelXP() const;
    float CurrentLevelXPPercentage() const;
    float StepXPAmount() const { return progression.GetXPBetweenSteps(); }
    float CurrentStepPercentage() const;

    bool IsNextRewardLevel() const;
    // Whether a level's reward is next to be claimed.
    bool IsLowestStepLevel() const;
    int GetCurrentUnclaimedLevel();
    float GetCurrentUnclaimedXPPercent();

    bool IsStepUnclaimed(int step) const { return Find(unclaimedSteps, step) != nullptr; }
    bool IsLevelUnclaimed(int step) const { return Find(unclaimedLevelRewards, step) != nullptr; }
    bool IsStepRewardClaimed(int step, int reward) const { return IsClaimed(unclaimedSteps, step, reward); }
    bool IsLevelRewardClaimed(int step, int reward) const {
        return IsClaimed(unclaimedLevelRewards, step, reward);
    }
    void RemoveUnclaimedStepReward(int step, int reward) { Remove(unclaimedSteps, step, reward); }
    void RemoveUnclaimedLevelReward(int step, int reward) { Remove(unclaimedLevelRewards, step, reward); }

    // Finds out once where the unclaimed rewards lie on the track.
    void InstantiateUnclaimed();

    FIELDS(progression, xp, unclaimedSteps, unclaimedLevelRewards, garage_slots, workshop_level,
           workshop_unlocks)

private:
    static const DriverProgressionStep* Find(const Steps& steps, int step);
    static bool IsClaimed(const Steps& steps, int step, int reward);
    static void Remove(Steps& steps, int step, int reward);
    const DriverProgressionStep& NextUnclaimed() const;

    bool unclaimedInstantiated = false;
};
