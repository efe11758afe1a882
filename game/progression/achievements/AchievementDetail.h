#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/assets/Template.h"
#include "game/data/player/PlayerAchievements.h"

class Achievement3DObj;
class AchievementList;
class CanvasGroup;
struct GenericReward;

// The message about one achievement, with its medal, and the claim of its reward.
class AchievementDetail : public Component {
public:
    void ShowSpeceficAchievement(const Guid& achievementId, const Guid& goalId);
    // None while no medal is on show.
    Achievement3DObj* GetCurrentAchievement3DObj() const;
    // The message and the cover go; a claim that is under way is still paid.
    void Close();

private:
    // Covers the screen while a claim is under way.
    void SetLoading(bool on);
    void Claim(const Guid& achievementId, const MetadataCollectionAchievementGoal& goal);
    void OnClaimReturn(const Ptr<GenericReward>& reward, const MetadataCollectionAchievementGoal& goal);
    void OnClaimFailed(const Guid& achievementId, const Guid& goalId);

    Ref<Achievement3DObj> _currentAchievement3DObj;

    AssetPtr<Template> medalTemplate;
    Ref<AchievementList> _achievementList;
    Ref<CanvasGroup> _loadingObjCanvasGroup;

    SCENE_FIELDS(medalTemplate, _achievementList, _loadingObjCanvasGroup)
};
