#pragma once
#include "engine/core/Event.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/math/Color.h"
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/Component.h"
#include "game/data/player/PlayerAchievements.h"
#include <deque>

class AchievementDetail;
class AchievementList;
class AchievementPopIn;
class CanvasGroup;

// The achievements screen, over all scenes. It also has the looks of all that shows an achievement, and tells
// of progress whenever that disturbs nothing.
class ShowAchievements : public Component {
public:
    struct AchievementGroupIcon {
        AchievementGroup group = AchievementGroup::Unknown;
        Color groupColor;
        AssetPtr<Sprite> groupIcon;

        FIELDS(group, groupColor, groupIcon)
    };

    static inline Ref<ShowAchievements> instance;

    Event<> onSeen; // the screen, or progress that popped in

    bool IsShowingAchievements() const { return _isShowingAchievemetns; }
    // With an id, that achievement's medal is shown too.
    void ShowPlayerAchievements(bool open, const Guid& achievementId = {});
    void Bttn_HidePlayerAchievements();
    void Bttn_ShowNativeAchievements();

    void AddToAchievementChangeList(const std::vector<Ptr<AchievementChanges>>& changes);
    bool CanShowAchievementPopIn() const;
    void SkipAchievementPopin();
    // With all that lies over it, and without asking the backend: it must not cover a new scene.
    void Close();
    // At a sign-out.
    void ForgetPlayer();

    // A white question mark for a group without a look.
    AchievementGroupIcon GetAchievementGroupIcon(AchievementGroup group) const;
    // Its group's when it has none.
    AssetPtr<Sprite> GetAchievementIcon(const MetadataCollectionAchievement& achievement) const;

    Ref<AchievementDetail> detail;
    Color achievementLockedColor, achievementBackgroundColor;
    AssetPtr<Sprite> achievementLockedSprite;

    void OnCreated() override;
    void OnStarted() override;
    void OnUpdate() override;

private:
    void OnAchievementsArrived(const Guid& achievementId);
    void Slide(bool open);
    void Enqueue(const Ptr<AchievementChanges>& change);

    std::deque<Ptr<AchievementChanges>> achievementChangesList;
    double achievementWait = 0;
    bool _fading = false, _isShowingAchievemetns = false;
    Latest request;

    std::vector<AchievementGroupIcon> achievementGroupIcons;
    std::vector<AssetPtr<Sprite>> _achievementIcons;
    AssetPtr<Sprite> unknownGroupIcon;
    Ref<AchievementList> _achievementList;
    Ref<AchievementPopIn> _achievementPopIn;
    Ref<Object> _achievementCanvas, _backObj, slidingPanel;
    Ref<CanvasGroup> _backgroundCanvasGroup;

    SCENE_FIELDS(detail, achievementLockedColor, achievementBackgroundColor, achievementLockedSprite,
                 achievementGroupIcons, _achievementIcons, unknownGroupIcon, _achievementList,
                 _achievementPopIn, _achievementCanvas, _backObj, slidingPanel, _backgroundCanvasGroup)
    SCENE_OPERATIONS(Bttn_HidePlayerAchievements, Bttn_ShowNativeAchievements)
};
