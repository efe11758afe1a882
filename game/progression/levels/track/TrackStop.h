#pragma once
#include "game/data/collections/MVDriverProgressionManager.h"

using TrackReward = MetadataCollectionDriverProgressionLevelReward;

enum class RewardState { NOTCOLLECTED, COLLECTED, READYTOCOLLECT };

// A place on the track with a group of rewards: a step of a level, or its end.
struct TrackStop {
    static constexpr int LevelEnd = -1;

    MVDriverProgressionManager::Level level;
    int position = LevelEnd; // among the level's steps
    float depth = 0;         // of its first line, below the top of the track
    std::vector<int> lines;  // how many buttons each has

    bool IsLevelReward() const { return position == LevelEnd; }
    int Step() const;
    const std::vector<TrackReward>& Rewards() const;
    // How far into its level it lies, 0 to 1.
    float Share() const;
    int XP() const;

    // For the signed-in player.
    RewardState State() const;
    RewardState StateOf(int reward) const;
    // Groups are claimed from the lowest on.
    bool IsNextToClaim() const;
};
