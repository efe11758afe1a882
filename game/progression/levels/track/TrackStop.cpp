#include "game/progression/levels/track/TrackStop.h"
#include "game/core/MVManagers.h"
#include "game/data/player/GSPlayer.h"
#include <cmath>

int TrackStop::Step() const {
    if (!IsLevelReward()) return level->Level_steps.at(size_t(position)).Step;
    return level->Level_rewards ? level->Level_rewards->Step : level->Level;
}

const std::vector<TrackReward>& TrackStop::Rewards() const {
    static const std::vector<TrackReward> none;
    if (!IsLevelReward()) return level->Level_steps.at(size_t(position)).Rewards;
    return level->Level_rewards ? level->Level_rewards->Rewards : none;
}

float TrackStop::Share() const { return IsLevelReward() ? 1 : level->XPPercentForStep(Step()); }

int TrackStop::XP() const {
    if (IsLevelReward()) return level->Total_xp;
    return int(std::nearbyint(level->BaseLevelXP() + level->GetXPBetweenSteps() * float(position + 1)));
}

RewardState TrackStop::State() const {
    const PlayerDriverProgressionLevel& player = *MVManagers::MyPlayer()->driver_progression;
    if (level->Level > player.GetRawLevel()) return RewardState::NOTCOLLECTED;
    if (IsLevelReward() ? player.IsLevelUnclaimed(Step()) : player.IsStepUnclaimed(Step()))
        return RewardState::READYTOCOLLECT;
    bool isAhead = level->Level == player.GetRawLevel() && player.CurrentLevelXPPercentage() < Share();
    return isAhead ? RewardState::NOTCOLLECTED : RewardState::COLLECTED;
}

RewardState TrackStop::StateOf(int reward) const {
    const PlayerDriverProgressionLevel& player = *MVManagers::MyPlayer()->driver_progression;
    bool isClaimed = IsLevelReward() ? player.IsLevelRewardClaimed(Step(), reward)
                                     : player.IsStepRewardClaimed(Step(), reward);
    return isClaimed ? RewardState::COLLECTED : State();
}

bool TrackStop::IsNextToClaim() const {
    const PlayerDriverProgressionLevel& player = *MVManagers::MyPlayer()->driver_progression;
    auto& waiting = IsLevelReward() ? player.unclaimedLevelRewards : player.unclaimedSteps;
    return player.IsLowestStepLevel() == IsLevelReward() && !waiting.empty() &&
           waiting.front().step == Step();
}
