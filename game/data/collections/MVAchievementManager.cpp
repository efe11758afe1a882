#include "game/data/collections/MVAchievementManager.h"
#include "engine/core/time/Clock.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/data/player/GSPlayer.h"
#include <algorithm>

MVAchievementManager::MVAchievementManager()
    : VersionedCollection({"Achievements", "achievements_filename", "achievements.dat",
                           "serverfiles/achievements.json",
                           GameVersionHelper::GetVersionHelper().AchievementsVersion}) {
    Load();
}

void MVAchievementManager::SetAchievements(int newVersion,
                                           std::vector<MetadataCollectionAchievement> achievements) {
    if (!achievements.empty()) Set(newVersion, std::move(achievements));
}

void MVAchievementManager::BuildTables() {
    sorted.clear();
    for (auto& achievement : content) sorted.push_back(&achievement);
    std::ranges::stable_sort(sorted, {}, [](const MetadataCollectionAchievement* achievement) {
        return std::tie(achievement->Sorting, achievement->InternalName);
    });
}

const MetadataCollectionAchievement* MVAchievementManager::GetAchievementById(const Guid& id) const {
    auto found = std::ranges::find(sorted, id, &MetadataCollectionAchievement::AchievementId);
    return found == sorted.end() ? nullptr : *found;
}

OrderedMap<AchievementGroup, int> MVAchievementManager::GetAchievementTypesCount() {
    if (!typesCount.empty()) return typesCount;
    OrderedMap<AchievementGroup, int> counts;
    for (const EnumName& group : NamesOf(AchievementGroup())) counts[AchievementGroup(group.value)] = 0;
    for (auto* achievement : sorted) {
        bool isKnown = counts.contains(achievement->Group);
        counts[isKnown ? achievement->Group : AchievementGroup::Unknown] += int(achievement->Goals.size());
    }
    if (!sorted.empty()) typesCount = counts;
    return counts;
}

bool MVAchievementManager::IsAchievementLocked(const Guid& achievementId) const {
    auto* definition = GetAchievementById(achievementId);
    if (!definition || !definition->PrecedingAchievementId) return false;
    auto preceding = GetPlayerAchievementById(*definition->PrecedingAchievementId);
    return !preceding ||
           preceding->GetAchievementStatus() != PlayerAchievement::PlayerAchievementStatus::COLLECTED;
}

void MVAchievementManager::SetPlayerAchievements(Ptr<PlayerAchievements> achievements) {
    if (!achievements) return;
    playerAchievements = std::move(achievements);
    LastSetPlayerAchievements = Clock::RealSeconds();
}

void MVAchievementManager::ForgetPlayerAchievements() {
    playerAchievements = nullptr;
    LastSetPlayerAchievements.reset();
}

Ptr<PlayerAchievement> MVAchievementManager::GetPlayerAchievementById(const Guid& id) const {
    if (playerAchievements)
        for (auto& achievement : playerAchievements->playerAchievements)
            if (achievement->achievement_id == id) return achievement;
    return nullptr;
}

Ptr<PlayerAchievement>
MVAchievementManager::CreateTemperaryLocalPlayerAchievement(const Guid& achievementId) {
    auto achievement = Make<PlayerAchievement>();
    achievement->achievement_id = achievementId;
    if (auto player = MVManagers::MyPlayer()) achievement->player_id = player->player_id;
    if (!playerAchievements) playerAchievements = Make<PlayerAchievements>();
    playerAchievements->playerAchievements.push_back(achievement);
    return achievement;
}

void MVAchievementManager::AddToPlayerAchievement(const Guid& achievementId, double newValue) {
    auto achievement = GetPlayerAchievementById(achievementId);
    if (!achievement) achievement = CreateTemperaryLocalPlayerAchievement(achievementId);
    achievement->OverwriteCounter(newValue);
}

void MVAchievementManager::CollectPlayerAchievementGoal(const Guid& achievementId, const Guid& goalId) {
    if (auto achievement = GetPlayerAchievementById(achievementId))
        achievement->goals.push_back({goalId.ToText(), MVManagers::Backend().GetCurrentTime().ToEpoch()});
}

int MVAchievementManager::AmountOfUnclaimedAchievements() const {
    if (!playerAchievements) return 0;
    return int(std::ranges::count(playerAchievements->playerAchievements,
                                  PlayerAchievement::PlayerAchievementStatus::READYTOCLAIM,
                                  [](auto& achievement) { return achievement->GetAchievementStatus(); }));
}
