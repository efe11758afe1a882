#include "game/progression/missions/MVShowMissions.h"
#include "engine/core/WhileAlive.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/core/sound/SoundSource.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVMissionsManager.h"
#include "game/progression/missions/MissionsBttn.h"
#include "game/shop/MVShop.h"
#include "game/ui/IronSourceInit.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/ButtonHold.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/message/RequestProblem.h"
#include <algorithm>

REGISTER_COMPONENT(MVShowMissions);

static constexpr float PanelSlideTime = 0.2f;
static constexpr const char* SkipQuestionKey = "mission_skip";

static MVMissionsManager& PlayersMissions() { return *MVManagers::instance->mvMissionsManager; }
// Beyond the left edge, however wide the window is.
static float PanelHiddenX() {
    return -(MVscreenresolutionHelper::LocalScreenWidth() + MVscreenresolutionHelper::CanvasWidth) / 2;
}
static int SkipCost() { return MVManagers::Settings()->missionv2.mission_skip_greens_cost; }

void MVShowMissions::OnCreated() {
    instance = this;
    PlayersMissions().onMissions.Add(this, [this] { UpdateMissionsCanvas(); });
    _missionsRTObj->GetRect().SetAnchoredX(PanelHiddenX());
}

// --- Opening and closing

bool MVShowMissions::IsShowingMissions() const { return _canvasObj->IsActiveInScene(); }

void MVShowMissions::Bttn_Back() {
    if (_isShowingMissions && !MVMessage::IsShowingMessage()) SetMissionsScreen(false);
}

void MVShowMissions::SetMissionsScreen(bool open) {
    _canvasObj->SetActive(true);
    onSetMissionScreen.Raise(open);
    _isShowingMissions = open;
    Slide(open);
    MVGameSparksAnalysis::FirebaseSetCurrentScreen(
        std::string(open ? "Missions" : NameOf(MVSceneloader::instance->CurrentScene())));
    if (open) {
        ss_ShowMissions->PlaySound();
        UpdateMissionsCanvas();
    } else {
        TooltipsHandler::HideTooltips();
        SetMissionButtonHighlight();
    }
}

void MVShowMissions::Slide(bool open) {
    Tweens::Cancel(*_missionsRTObj);
    Tweens::MoveAnchoredX(*_missionsRTObj, open ? 0 : PanelHiddenX(), PanelSlideTime)
        .With(open ? Ease::QuadOut : Ease::QuadIn)
        .OnComplete([=, this] { _canvasObj->SetActive(open); });
    if (_scaleBackButton) {
        Tweens::Cancel(*back_bttn);
        back_bttn->transform.SetLocalScale(open ? 0 : 1);
        Tweens::Scale(*back_bttn, open ? 1 : 0, PanelSlideTime).With(Ease::QuadOut);
    }
    if (_backgroundCanvasGroup) {
        Tweens::Cancel(*_backgroundCanvasGroup);
        _backgroundCanvasGroup->FadeTo(open ? 1 : 0, PanelSlideTime).With(Ease::QuadOut);
    }
}

void MVShowMissions::SetMissionButtonHighlight() {
    auto isDone = [](auto& mission) { return mission->GetMissionState() == MissionState::DONE; };
    int done = int(std::ranges::count_if(PlayersMissions().GetMissions(), isDone));
    if (done > 0) {
        missionButton->SetHighlightColor();
        missionButton->DisableHighlightSparks();
    } else {
        missionButton->SetDefaultColor();
        missionButton->DisableHighlight();
    }
    _missionBttnImage->SetSprite(done > 0 ? _missionsSpriteHighlight : _missionsSpriteNormal);
    missionButton->GetButtonHold().SetNotification(done);
}

// --- Rows

void MVShowMissions::UpdateMissionsCanvas() {
    SetMissionButtonHighlight();
    auto leaving = _missionsDictionary;
    if (_isShowingMissions) {
        bool hasDaily = false;
        for (auto& mission : PlayersMissions().GetMissions()) {
            if (mission->GetMissionState() == MissionState::NONE || mission->gsID().empty()) continue;
            hasDaily |= mission->isDaily;
            leaving.erase(mission->gsID());
            if (MissionsBttn* row = RowOf(mission->gsID()))
                row->SetToMission(*mission, *this);
            else
                AddMissionObj(*mission);
        }
        _missingDailyBttn->object->SetActive(!hasDaily);
        if (!hasDaily) _missingDailyBttn->SetToMissingDaily(*this);
    }
    for (auto& [id, row] : leaving) row->RemoveButton();
}

MissionsBttn* MVShowMissions::RowOf(const std::string& playerMissionId) const {
    auto found = _missionsDictionary.find(playerMissionId);
    return found != _missionsDictionary.end() ? found->second.Get() : nullptr;
}

void MVShowMissions::AddMissionObj(const MVMission& mission) {
    Object& row = _missionBttnPrefab->Instantiate(
        (mission.isDaily ? _dailyMissionsParent : _ongingMissionsParent).Get());
    _missionsDictionary[mission.gsID()] = row.Get<MissionsBttn>();
    row.Get<MissionsBttn>()->SetToMission(mission, *this);
    row.transform.SetLocalScale(0.5f);
    Tweens::Scale(row, 1, 0.15f).With(Ease::Spring);
}

void MVShowMissions::RemoveAMissionObj(const std::string& playerMissionId) {
    if (MissionsBttn* row = RowOf(playerMissionId)) row->RemoveButton();
}

void MVShowMissions::RemoveMissionObj(const std::string& playerMissionId) {
    _missionsDictionary.erase(playerMissionId);
}

// --- Collecting and skipping

void MVShowMissions::CollectMissionReward(const std::string& playerMissionId) {
    auto onCollected = [panel = Ref(this)](const std::string& id, const Ptr<GenericReward>& reward) {
        // The toolbox is the player's, even if the scene has been left meanwhile.
        if (reward && reward->toolbox)
            MVMessage::instance->ShowToolbox(reward->toolbox, [panel] {
                if (panel) panel->UpdateMissionsCanvas();
            });
        if (!panel) return;
        TooltipsHandler::HideTooltips();
        panel->RemoveAMissionObj(id);
    };
    auto onFailed = [=, this](const BackendAnswer& answer) {
        if (MissionsBttn* row = RowOf(playerMissionId)) row->EndCollecting();
        RequestProblem::TellBriefly(answer);
        UpdateMissionsCanvas();
        MVManagers::Backend().playerLoad->UpdatePlayerDetails(); // only the answer may have been lost
    };
    MVManagers::Backend().progression->MissionsCompletOrSkipeMission(playerMissionId, false, onCollected,
                                                                     WhileAlive(this, onFailed));
}

void MVShowMissions::SkipMissionQuestion(const std::string& playerMissionId) {
    MVGameSparksHandler& backend = MVManagers::Backend();
    if (!backend.IsConnectedOrTell()) return;
    if (MVMessage::instance->HasMessagesWithKey(SkipQuestionKey)) return;
    TooltipsHandler::HideTooltips();
    auto question = MVMessage::ShowQuestion(Localized("mission_skip"), Localized("mission_skip_body"));
    question.AddButton(MVResources::GetGreensString(SkipCost()),
                       WhileAlive(this, [=, this] { OnSkipMissionYes(playerMissionId); }),
                       ButtonStyle::NORMAL);
    if (backend.myPlayer->ads.CanViewAd(AdType::MISSION_RENEW))
        question.AddButton(IronSourceInit::AdIconString + Localized("free"),
                           WhileAlive(this, [=, this] { OnSkipMissionAd(playerMissionId); }),
                           ButtonStyle::HIGHLIGHT);
    else
        question.AddButton(Localized("no"), {}, ButtonStyle::SMALL);
    question.SetRessourcesToShow(RessourcesToShow::STANDARD)
        .SetMessageIcon(MessageIcons::DELETE_RACE)
        .SetMessageKey(SkipQuestionKey)
        .EnqeueMVMessageInstance();
}

void MVShowMissions::OnSkipMissionYes(const std::string& playerMissionId) {
    if (!PlayersMissions().GetMissionById(playerMissionId)) return;
    if (MVManagers::MyPlayer()->greens < SkipCost())
        return MVShop::ShowInsufficientFunds(
            "missions", SkipCost(), RessourcesToShow::GREENS,
            WhileAlive(this, [=, this] { SkipMissionQuestion(playerMissionId); }));
    MVSoundManager::Play(&MVSoundManager::ss_PayGreens);
    SkipMission(playerMissionId);
}

void MVShowMissions::SkipMission(const std::string& playerMissionId) {
    auto onSkipped = [this](const std::string& id, const Ptr<GenericReward>&) {
        RemoveAMissionObj(id);
        UpdateMissionsCanvas();
    };
    MVManagers::Backend().progression->MissionsCompletOrSkipeMission(
        playerMissionId, true, WhileAlive(this, onSkipped), RequestProblem::TellBriefly);
    MVResources::AddGreensToPlayer(-SkipCost());
}

void MVShowMissions::OnSkipMissionAd(const std::string& playerMissionId) {
    if (!IronSourceInit::CanShowVideo()) return IronSourceInit::CannotShowVideoError();
    IronSourceInit::ShowRewardedVideoButtonClicked(
        AdType::MISSION_RENEW, playerMissionId,
        WhileAlive(this, [=, this] { RemoveAMissionObj(playerMissionId); }));
}
