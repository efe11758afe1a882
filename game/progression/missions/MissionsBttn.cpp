#include "game/progression/missions/MissionsBttn.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/MVMissionsManager.h"
#include "game/progression/missions/MVShowMissions.h"
#include "game/progression/missions/MissionsBttnCriteria.h"
#include "game/progression/toolbox/GenericRewardViewer.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/countdown/TimeUpdateUIText.h"
#include <algorithm>

REGISTER_COMPONENT(MissionsBttn);

static MissionState StateOfMission(const std::string& id) {
    Ptr<MVMission> mission = MVManagers::instance->mvMissionsManager->GetMissionById(id);
    return mission ? mission->GetMissionState() : MissionState::NONE;
}

void MissionsBttn::SetToMission(const MVMission& playerMission, MVShowMissions& showMissions) {
    if (isLeaving || isCollecting) return;
    _thisMissionID = playerMission.gsID();
    _showMissions = &showMissions;
    _openTime.reset();
    MissionState state = playerMission.GetMissionState();
    if (state != MissionState::WAITING) return ShowOpen(playerMission, state == MissionState::DONE);
    _openTime = playerMission.OpenTimeDT();
    ShowWaiting("new_mission_in");
    CountDown(playerMission.CreatedTimeDT(), *_openTime);
}

void MissionsBttn::SetToMissingDaily(MVShowMissions& showMissions) {
    _showMissions = &showMissions;
    ShowWaiting("new_daily_mission_in");
    CountDownTheDay();
}

void MissionsBttn::ShowOpen(const MVMission& playerMission, bool isDone) {
    bool isDaily = playerMission.isDaily;
    _objectivesImage->SetEnabled(false);
    _missionNameTMP->SetText(playerMission.GetGeneratedName());
    _missionNameTMP->SetColor(isDone ? Color() : _showMissions->color_text);
    ShowCriteria(playerMission);
    _genericReward->SetToReward(playerMission.AsGenericReward());
    ShowGround(isDone || isDaily);
    _skipObj->SetActive(!isDone && !isDaily);
    _timeLeftUpdateUI->object->SetActive(false);
    if (isDone) {
        _missionButton->SetHighlightColor();
        return _missionButton->SetIsPressed(false);
    }
    _missionButton->SetToPressedWithFunction({});
    if (isDaily) CountDownTheDay();
}

static constexpr int MostSlots = 20; // more would never fit

// A slot for each car that is asked for.
void MissionsBttn::ShowCriteria(const MVMission& playerMission) {
    DestroyAll(criteriaObjs);
    for (auto& criterion : playerMission.mission->Criteria)
        for (int count = 0; count < std::min(criterion.Count, MostSlots); ++count) {
            Object& slot = _criteriaPrefab->Instantiate(_criteriaParent.Get());
            slot.Get<MissionsBttnCriteria>()->SetToCriteria(criterion, count, *_showMissions,
                                                            playerMission.GetMissionState());
            criteriaObjs.emplace_back(&slot);
        }
    // Beside the reward, many are narrower, and more than five smaller, too.
    constexpr float Gap = 12, Narrowest = 90;
    float count = float(criteriaObjs.size()), room = _criteriaParent->GetRect().Size().x;
    float width = std::max((room + Gap) / count - Gap, Narrowest);
    for (auto& slot : criteriaObjs) slot->GetRect().SetWidth(std::min(slot->GetRect().Size().x, width));
    _criteriaParent->transform.SetLocalScale(std::min(1.0f, room / (count * (Narrowest + Gap) - Gap)));
}

void MissionsBttn::ShowWaiting(const std::string& nameKey) {
    DestroyAll(criteriaObjs);
    _objectivesImage->SetEnabled(true);
    _missionNameTMP->SetText(Localized("missions", nameKey));
    _missionNameTMP->SetColor(_objectivesImage->GetColor());
    _genericReward->SetToUnknown();
    ShowGround(true);
    _skipObj->SetActive(false);
    _missionButton->SetColor(_showMissions->color_waiting);
    _missionButton->SetToPressedWithFunction([this] { Bttn_Waiting(); });
}

void MissionsBttn::ShowGround(bool isButton) {
    for (auto& image : buttonImages) image->SetEnabled(isButton);
    _activeBackground->SetActive(!isButton);
}

void MissionsBttn::CountDown(DateTime start, DateTime end) {
    _timeLeftUpdateUI->object->SetActive(true);
    _timeLeftUpdateUI->SetEndTime(end);
    _timeLeftUpdateUI->SetStartTime(start);
}

void MissionsBttn::CountDownTheDay() {
    DateTime now = MVManagers::Backend().GetCurrentTime(), today = now - now.TimeOfDay();
    CountDown(today, today + TimeSpan::FromDays(1));
}

void MissionsBttn::OnUpdate() {
    if (!_openTime || MVManagers::Backend().GetCurrentTime() <= *_openTime) return;
    _openTime.reset();
    OpenAClosedMission();
}

void MissionsBttn::OpenAClosedMission() {
    _missionButton->SetColor(*MVManagers::instance->colorHandler->buttonColorWhite);
    Tweens::Scale(*object, 1.05f, 0.15f).With(Ease::QuadOut);
    Tweens::Scale(*object, 1, 0.15f).Delay(0.15f).With(Ease::QuadIn);
    _missionButton->SetHighlight(true);
    if (auto mission = MVManagers::instance->mvMissionsManager->GetMissionById(_thisMissionID))
        SetToMission(*mission, *_showMissions);
}

void MissionsBttn::RemoveButton() {
    constexpr float Seconds = 0.5f;
    if (std::exchange(isLeaving, true)) return;
    _openTime.reset();
    _missionButton->SetToPressedWithFunction({});
    Tweens::Cancel(*object);
    auto setHeight = [this](float height) { _layoutElement->SetPreferredHeight(height); };
    Tweens::Value(this, object->GetRect().Size().y, -30, Seconds, setHeight).With(Ease::QuadIn);
    Tweens::Scale(*object, 0, Seconds).With(Ease::QuadIn).OnComplete([this] {
        _showMissions->RemoveMissionObj(_thisMissionID);
        _showMissions->UpdateMissionsCanvas();
        object->Destroy();
    });
}

void MissionsBttn::Bttn_CollectMission() {
    if (isCollecting || isLeaving || StateOfMission(_thisMissionID) != MissionState::DONE) return;
    isCollecting = true;
    MVSoundManager::Play(&MVSoundManager::ss_ButtomClick);
    _missionButton->SetToPressedWithFunction({});
    _showMissions->CollectMissionReward(_thisMissionID);
}

void MissionsBttn::Bttn_SkipMission() {
    if (!isLeaving && StateOfMission(_thisMissionID) == MissionState::ACTIVE)
        _showMissions->SkipMissionQuestion(_thisMissionID);
}

void MissionsBttn::Bttn_Waiting() {
    TooltipsHandler::ShowTooltip(Localized("Tooltip Missions", "mission_waiting"), *_objectivesImage->object)
        .SetAnchor(ToolTipAnchor::RIGHT)
        .StartBriefly();
}
