#pragma once
#include "game/data/collections/VersionedCollection.h"
#include "game/data/player/PlayerAchievements.h"

// The achievements, and the signed-in player's progress on them.
class MVAchievementManager : public VersionedCollection<std::vector<MetadataCollectionAchievement>> {
public:
    MVAchievementManager();

    void SetAchievements(int newVersion, std::vector<MetadataCollectionAchievement> achievements);
    // In the order in which they are shown.
    const std::vector<const MetadataCollectionAchievement*>& Achievements() const { return sorted; }
    const MetadataCollectionAchievement* GetAchievementById(const Guid& id) const;
    // Goals in each group; counted once, when the definitions are there.
    OrderedMap<AchievementGroup, int> GetAchievementTypesCount();
    // Until all goals of the achievement before it are collected.
    bool IsAchievementLocked(const Guid& achievementId) const;
    // Under which the platform's games service knows the goal.
    static const std::string& GetNativeID(const MetadataCollectionAchievementGoal& goal) {
        return goal.GoogleId;
    }

    Ptr<PlayerAchievements> playerAchievements;      // none until it has come
    std::optional<double> LastSetPlayerAchievements; // real seconds since the start

    void SetPlayerAchievements(Ptr<PlayerAchievements> achievements);
    // After a sign-out, so that the next player doesn't see them.
    void ForgetPlayerAchievements();
    Ptr<PlayerAchievement> GetPlayerAchievementById(const Guid& id) const;
    void AddToPlayerAchievement(const Guid& achievementId, double newValue);
    Ptr<PlayerAchievement> CreateTemperaryLocalPlayerAchievement(const Guid& achievementId);
    void CollectPlayerAchievementGoal(const Guid& achievementId, const Guid& goalId);
    int AmountOfUnclaimedAchievements() const;

protected:
    void BuildTables() override;

private:
    std::vector<const MetadataCollectionAchievement*> sorted;
    OrderedMap<AchievementGroup, int> typesCount;
};
