#pragma once
#include "game/progression/levels/track/DriverProgressionLevelUI.h"
#include <deque>

class ScrollView;
class XPMarker;

// The scrolling track of driver levels, the highest at the top. Only the levels near the view are built.
class LevelTrack : public Component {
public:
    static constexpr int CallbackOrder = 1; // once the view has moved

    // Anew, at the lowest reward that waits.
    void InstantiateDriverProgressionUI();
    void Clear();
    void Bttn_MoveToCurrentLevel();
    // The player's record is new.
    void ShowStates();
    void PopOutButtons();
    // Up to the next reward that waits, before it is out of sight.
    void FollowClaims();

    // None when it is not built.
    DriverProgressionRewardsUI* FindGroup(int step, bool isLevelReward) const;
    // How far the player has looked ahead; -1 while there is no track.
    int HighestLoadedLevel() const { return _highestLoadedLevel; }

    void StopGlide();

    void OnLateUpdate() override;

private:
    float ViewTop() const;
    // The nearest one at which the view stays on the track.
    float Reachable(float viewTop) const;
    void Glide(float viewTop, float seconds);
    void MoveToLowestStep();
    void UpdateCurrentDriverProgressionPosition();
    void UpdateCurrentXP();
    void FillMeters();
    void LoadLevelsInReach();
    void LoadPrevious();
    void LoadNext();
    Ref<DriverProgressionLevelUI> InstantiateDriverProgressionLevel(int level);
    std::vector<DriverProgressionRewardsUI*> Groups() const;

    TrackPlan plan;
    std::deque<Ref<DriverProgressionLevelUI>> levels; // from the lowest, without a gap
    DriverProgressionLevelUI::View view;
    int _highestLoadedLevel = -1;

    Ref<ScrollView> _scrollRect;
    Ref<Object> levelsParent;
    Ref<XPMarker> marker;
    Ref<RewardButtonPool> _driverProgressionPool;
    AssetPtr<Template> _levelTemplate;

    SCENE_FIELDS(_scrollRect, levelsParent, marker, _driverProgressionPool, _levelTemplate)
    SCENE_OPERATIONS(Bttn_MoveToCurrentLevel, StopGlide)
};
