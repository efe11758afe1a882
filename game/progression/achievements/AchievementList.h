#pragma once
#include "game/data/collections/CollectionRecords.h"
#include "game/ui/lists/BasePoolList.h"

class AchievementProgress;
class AchievementVisuals;

// All achievements: those that can be claimed, the groups' progress, which filters the rest and stays at the
// top when the list scrolls, then the open ones and the completed ones.
class AchievementList : public BasePoolList {
public:
    void SetUpAchievementVisualsList();
    // After a claim. Nothing is built while the list is hidden.
    void UpdateCollectable();
    // The bar of this group was tapped.
    void DisableProgressBars(AchievementGroup group);

    void CreateAtIndex(int index) override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateUpdate() override;

private:
    static constexpr size_t horizontalAmount = 4;
    using Ids = std::vector<Guid>; // the definitions may be replaced meanwhile

    static size_t RowsFor(const Ids& ids) { return (ids.size() + horizontalAmount - 1) / horizontalAmount; }
    void ShowCollectable(const std::vector<const MetadataCollectionAchievement*>& claimable);
    AchievementVisuals& CollectableCell(const Guid& achievementId);
    void CountAchievements();
    void SortAchievements();
    void AttachRows();

    Ids _sortetAchievementList, _doneSortetAchievementList;
    std::vector<Ref<AchievementVisuals>> _collectableAchievements;
    double _lastSort = 0;

    AssetPtr<Template> rowTemplate, claimableTemplate;
    Ref<Object> _readyToCollectObj, _collectParent, remainderParent, _doneAchievements, _poolParent;
    Ref<Object> _achievementParentDocked, _achievementParentUndocked;
    Ref<AchievementProgress> _achievementProgress;

    SCENE_FIELDS(rowTemplate, claimableTemplate, _readyToCollectObj, _collectParent, remainderParent,
                 _doneAchievements, _poolParent, _achievementParentDocked, _achievementParentUndocked,
                 _achievementProgress)
};
