#pragma once
#include "engine/core/Event.h"
#include "engine/core/math/Color.h"
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/scene/assets/Template.h"
#include <map>

class CanvasGroup;
class Image;
class MVButton;
class MissionsBttn;
class SoundSource;
struct MVMission;

// The panel of the player's missions, which slides in from the left, and the look of the button that opens
// it.
class MVShowMissions : public Component {
public:
    static inline Ref<MVShowMissions> instance;

    Event<bool> onSetMissionScreen; // it has opened or closed

    void SetMissionsScreen(bool open);
    // Also while it slides out.
    bool IsShowingMissions() const;
    void Bttn_Back();

    void SetMissionButtonHighlight();
    // A row for each mission; none while it is closed.
    void UpdateMissionsCanvas();

    // For the rows.
    void CollectMissionReward(const std::string& playerMissionId);
    void SkipMissionQuestion(const std::string& playerMissionId);
    void RemoveMissionObj(const std::string& playerMissionId);

    Color color_done, color_waiting, color_text;

    void OnCreated() override;

private:
    void Slide(bool open);
    void AddMissionObj(const MVMission& mission);
    void RemoveAMissionObj(const std::string& playerMissionId);
    MissionsBttn* RowOf(const std::string& playerMissionId) const;
    void OnSkipMissionYes(const std::string& playerMissionId);
    void SkipMission(const std::string& playerMissionId);
    void OnSkipMissionAd(const std::string& playerMissionId);

    std::map<std::string, Ref<MissionsBttn>> _missionsDictionary; // until they have shrunk away
    bool _isShowingMissions = false;

    Ref<Object> _canvasObj, back_bttn, _missionsRTObj, _ongingMissionsParent, _dailyMissionsParent;
    bool _scaleBackButton = true;
    Ref<CanvasGroup> _backgroundCanvasGroup;
    Ref<MVButton> missionButton;
    Ref<Image> _missionBttnImage;
    AssetPtr<Sprite> _missionsSpriteNormal, _missionsSpriteHighlight;
    AssetPtr<Template> _missionBttnPrefab;
    Ref<MissionsBttn> _missingDailyBttn;
    Ref<SoundSource> ss_ShowMissions;

    SCENE_FIELDS(color_done, color_waiting, color_text, _canvasObj, back_bttn, _missionsRTObj,
                 _ongingMissionsParent, _dailyMissionsParent, _scaleBackButton, _backgroundCanvasGroup,
                 missionButton, _missionBttnImage, _missionsSpriteNormal, _missionsSpriteHighlight,
                 _missionBttnPrefab, _missingDailyBttn, ss_ShowMissions)
    SCENE_OPERATIONS(Bttn_Back)
};
