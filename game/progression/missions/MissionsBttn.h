#pragma once
#include "engine/core/time/DateTime.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Template.h"

class GenericRewardViewer;
class Image;
class LayoutElement;
class MVButton;
class MVShowMissions;
class Text;
class TimeUpdateUIText;
struct MVMission;

// A row of the missions panel: a mission that waits to open, is under way, or can be collected by a tap.
class MissionsBttn : public Component {
public:
    void SetToMission(const MVMission& playerMission, MVShowMissions& showMissions);
    // Counts down to the next day's mission.
    void SetToMissingDaily(MVShowMissions& showMissions);
    // It shrinks away, and the panel forgets it then.
    void RemoveButton();
    // Its reward has not come: it may be asked for again.
    void EndCollecting() { isCollecting = false; }

    void Bttn_CollectMission();
    void Bttn_SkipMission();

    void OnUpdate() override;

private:
    void ShowOpen(const MVMission& playerMission, bool isDone);
    void ShowCriteria(const MVMission& playerMission);
    void ShowWaiting(const std::string& nameKey);
    void ShowGround(bool isButton);
    void CountDown(DateTime start, DateTime end);
    void CountDownTheDay();
    void OpenAClosedMission();
    void Bttn_Waiting();

    std::string _thisMissionID;
    std::optional<DateTime> _openTime; // while it waits
    std::vector<Ref<Object>> criteriaObjs;
    Ref<MVShowMissions> _showMissions;
    bool isCollecting = false, isLeaving = false;

    Ref<Text> _missionNameTMP;
    Ref<GenericRewardViewer> _genericReward;
    Ref<TimeUpdateUIText> _timeLeftUpdateUI;
    Ref<MVButton> _missionButton;
    std::vector<Ref<Image>> buttonImages;
    Ref<Object> _activeBackground, _skipObj, _criteriaParent;
    AssetPtr<Template> _criteriaPrefab;
    Ref<LayoutElement> _layoutElement;
    Ref<Image> _objectivesImage;

    SCENE_FIELDS(_missionNameTMP, _genericReward, _timeLeftUpdateUI, _missionButton, buttonImages,
                 _activeBackground, _skipObj, _criteriaParent, _criteriaPrefab, _layoutElement,
                 _objectivesImage)
    SCENE_OPERATIONS(Bttn_CollectMission, Bttn_SkipMission)
};
