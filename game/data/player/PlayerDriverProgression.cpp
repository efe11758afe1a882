#include "game/data/player/PlayerDriverProgression.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/data/collections/MVDriverProgressionManager.h"
#include "game/data/player/MVXPHandler.h"
#include <algorithm>

RessourcesIcons DriverProgressionReward::ThisRewardType() const {
    return !car.empty()        ? RessourcesIcons::CAR_UNLOCK
           : slots != -1       ? RessourcesIcons::CARS
           : tools != -1       ? RessourcesIcons::TOOLS
           : greens != -1      ? RessourcesIcons::GREENS
           : toolboxID != -1   ? RessourcesIcons::TOOLBOX
           : !gameplay.empty() ? RessourcesIcons::OTHER
           : !item.empty()     ? RessourcesIcons::ITEM
                               : RessourcesIcons::CARS;
}

bool DriverProgressionStep::IsAllClaimed() const {
    return std::ranges::all_of(rewards, &DriverProgressionReward::claimed);
}

void PlayerDriverProgressionLevel::InstantiateUnclaimed() {
    if (std::exchange(unclaimedInstantiated, true)) return;
    for (auto& reward : unclaimedLevelRewards) {
        reward.level = reward.step + 1;
        reward.percent = 0;
    }
    auto& levels = *MVManagers::instance->mvDriverProgressionManager;
    for (auto& step : unclaimedSteps) {
        for (int index = progression.level; index >= 0; --index) {
            auto level = levels.GetLevelByIndex(index);
            if (!level || !level->ContainsStep(step.step)) continue;
            step.level = index;
            step.percent = level->XPPercentForStep(step.step);
            break;
        }
    }
}

float PlayerDriverProgressionLevel::CurrentLevelXP() const {
    return float(xp) - progression.BaseLevelXP() - MVXPHandler::TotalMinusXP();
}

float PlayerDriverProgressionLevel::CurrentLevelXPPercentage() const {
    return progression.xp_to_next_level == 0 ? 1 : CurrentLevelXP() / float(progression.xp_to_next_level);
}

float PlayerDriverProgressionLevel::CurrentStepPercentage() const {
    int parts = int(progression.level_steps.size()) + 1;
    float part = 1 / float(parts), done = CurrentLevelXPPercentage();
    for (int i = 0; i <= parts; ++i)
        if (done < float(i) * part) return (done - float(i - 1) * part) / part;
    return 0;
}

bool PlayerDriverProgressionLevel::IsNextRewardLevel() const {
    if (!unclaimedLevelRewards.empty()) return true;
    if (!unclaimedSteps.empty()) return false;
    float steps = float(progression.level_steps.size());
    return CurrentLevelXPPercentage() > steps / (steps + 1);
}

bool PlayerDriverProgressionLevel::IsLowestStepLevel() const {
    if (unclaimedLevelRewards.empty()) return false;
    if (unclaimedSteps.empty()) return true;
    auto level =
        MVManagers::instance->mvDriverProgressionManager->GetLevelByIndex(unclaimedLevelRewards.front().step);
    if (!level || level->Level_steps.empty()) return true;
    return level->Level_steps.back().Step < unclaimedSteps.front().step;
}

const DriverProgressionStep& PlayerDriverProgressionLevel::NextUnclaimed() const {
    return IsLowestStepLevel() || unclaimedSteps.empty() ? unclaimedLevelRewards.front()
                                                         : unclaimedSteps.front();
}

int PlayerDriverProgressionLevel::GetCurrentUnclaimedLevel() {
    if (AmountOfUnclaimedRewards() == 0) return progression.level;
    InstantiateUnclaimed();
    return NextUnclaimed().level;
}

float PlayerDriverProgressionLevel::GetCurrentUnclaimedXPPercent() {
    if (AmountOfUnclaimedRewards() == 0) return CurrentLevelXPPercentage();
    InstantiateUnclaimed();
    return NextUnclaimed().percent;
}

const DriverProgressionStep* PlayerDriverProgressionLevel::Find(const Steps& steps, int step) {
    auto found = std::ranges::find(steps, step, &DriverProgressionStep::step);
    return found == steps.end() ? nullptr : &*found;
}

bool PlayerDriverProgressionLevel::IsClaimed(const Steps& steps, int step, int reward) {
    auto* found = Find(steps, step);
    return found && reward >= 0 && reward < int(found->rewards.size()) &&
           found->rewards[size_t(reward)].claimed;
}

void PlayerDriverProgressionLevel::Remove(Steps& steps, int step, int reward) {
    for (auto entry = steps.begin(); entry != steps.end(); ++entry) {
        if (entry->step == step && reward >= 0 && reward < int(entry->rewards.size()))
            entry->rewards[size_t(reward)].claimed = true;
        if (!entry->IsAllClaimed()) continue;
        steps.erase(entry);
        return;
    }
}
