#include "game/race/hud/DizivUzerUI.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/MVGraphicsHandler.h"
#include "game/data/GenericReward.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/races/MVOnboarding.h"
#include "game/race/DizivUzerController.h"
#include "game/race/RaceExits.h"
#include "game/race/car/CarController.h"
#include "game/race/ghost/DizivUzerReplay.h"
#include "game/race/hud/DizivUzerCarScreen.h"
#include "game/race/hud/RewardCard.h"
#include "game/race/hud/ShowRaceFinish.h"
#include "game/race/hud/ShowRaceOpponent.h"
#include "game/race/hud/Speedometer.h"
#include "game/race/hud/StatSliders.h"
#include "game/race_org/times/ShowRaceTimes.h"
#include "game/ui/Cover.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/motion/ScrewedLinesAnimated.h"
#include "game/ui/resources/XPBar.h"

REGISTER_COMPONENT(DizivUzerUI);

static constexpr float HeaderOutOfView = 300;
static constexpr float Dimmed = 0.5f;
static constexpr int Tips = 3;

using ShadowMode = MVGraphicsHandler::ShadowMode;

// New players are led through their first two races without a pause.
static bool IsNewcomer() {
    return MVOnboarding::GetCurrentState() <= MVOnboarding::OnboardingState::SECONDRACE;
}

bool DizivUzerUI::CanLoadScene() {
    return !(MVSceneloader::instance && MVSceneloader::instance->IsLoading()) &&
           !MVMessage::IsShowingMessage();
}

// A way out that the scene loader refuses would leave the screens without their race.
bool DizivUzerUI::CanPressButtons() const { return canPressButtons && CanLoadScene(); }

void DizivUzerUI::OnCreated() {
    ShowTip();
    specialRaceScrewedLinesAnimated->ResetLines();
    SetIngameHeader(false);
}

void DizivUzerUI::ShowTip() {
    if (LocalizationManager::instance) SetTextlist(tipTextList, Localized("tip" + std::to_string(tipText)));
    tipText = (tipText + 1) % Tips;
}

// --- The start

void DizivUzerUI::ShowRaceStartScreen() {
    bool isTestDrive = !DizivUzerController::currentRace;
    startPracticeObj->SetActive(isTestDrive);
    startRaceObj->SetActive(!isTestDrive);
    showRaceStart->SetCloseupObj(!isTestDrive);
    MVGraphicsHandler::SetShadowDistance(isTestDrive ? ShadowMode::FAR : ShadowMode::NEAR);
    ShowTestDriveButtons(isTestDrive);
    if (isTestDrive) return SetBackgroundInstant(true);
    ShowRaceName();
    dizivUzerController->carController->SetCarGraphics(false);
    showRaceStart->SetOpponent(dizivUzerController->raceReplay->ghostParticipant);
    if (showRaceStart->CouldNotMoveUp()) showRaceStart->MoveUpGroup();
}

void DizivUzerUI::ShowRaceName() {
    if (LocalizationManager::instance)
        SetTextlist(raceName_texts, DizivUzerController::currentRace->GetRaceName());
}

void DizivUzerUI::ShowTestDriveButtons(bool isTestDrive) {
    for (auto& button : {restartButton, changeLevelButtons, testQuitBttn}) button->SetActive(isTestDrive);
    auto player = MVManagers::MyPlayer();
    statSliders->object->SetActive(isTestDrive && player && player->player_debug.can_open_debug);
    statSliders->OnSetSlider();
}

void DizivUzerUI::ShowIngameRace(bool isTestDrive) {
    pauseMenuBttn->SetActive(!isTestDrive && !IsNewcomer());
    HideRaceStatScreen();
    ingameObj->SetActive(true);
    restartButton->SetActive(isTestDrive);
    testQuitBttn->SetActive(isTestDrive);
}

void DizivUzerUI::HideRaceStatScreen() {
    startRaceObj->SetActive(false);
    if (startPracticeObj->IsActive()) SetBackground(false);
    startPracticeObj->SetActive(false);
    MVGraphicsHandler::SetShadowDistance(ShadowMode::FAR);
}

void DizivUzerUI::SetBackground(bool set) {
    Tweens::Cancel(*_backgroundImage);
    Tweens::Value(
        _backgroundImage.Get(), 0, 1, 0.15f,
        [image = _backgroundImage, set](float share) { image->SetAlpha((set ? share : 1 - share) * Dimmed); })
        .Unscaled()
        .With(Ease::QuadOut);
}

void DizivUzerUI::SetBackgroundInstant(bool set) { _backgroundImage->SetAlpha(set ? Dimmed : 0); }

// --- The race

void DizivUzerUI::SetIngameHeader(bool set) {
    RectTransform& header = ingameParent->GetRect();
    header.SetAnchoredY(HeaderOutOfView);
    if (set) Tweens::MoveAnchoredY(*ingameParent, 0, 0.5f).With(Ease::QuadOut);
}

void DizivUzerUI::EnableSpeedoMeter() { speedometer->Show(); }
void DizivUzerUI::DisableSpeedoMeter() { speedometer->Hide(); }

void DizivUzerUI::SetCountdownText(const std::string& text) {
    Object& shown = *countdownText->object;
    Tweens::Cancel(shown);
    shown.SetActive(true);
    countdownText->SetText(text);
    shown.transform.SetLocalScale(0);
    Tweens::Scale(shown, 1, 0.1f).With(Ease::QuadIn);
    Tweens::Scale(shown, {1.1f, 1.1f, 1}, 0.7f).Delay(0.1f).With(Ease::QuadOut);
    Tweens::Scale(shown, 0, 0.1f).Delay(0.8f).With(Ease::QuadOut);
}

void DizivUzerUI::HideCountdownText() { countdownText->object->SetActive(false); }

void DizivUzerUI::SetTextlist(const std::vector<Ref<Text>>& list, const std::string& text) {
    for (auto& label : list) label->SetText(text);
}

void DizivUzerUI::UpdateRoundText(int round, int amountOfRounds) {
    SetTextlist(roundAmount_texts, std::to_string(round) + "/" + std::to_string(amountOfRounds));
}

void DizivUzerUI::SetRaceTime(const std::string& text) { playerCurrentTime_text->SetText(text); }
void DizivUzerUI::SetCurrentWinnerPlayerName(const std::string& name) { onlineName_text->SetText(name); }
void DizivUzerUI::SetCurrentWinnerTime(const std::string& text) {
    SetTextlist(onlineTime_texts, text);
    onlineName_text->object->Parent()->SetActive(!text.empty());
}

// --- The pause

void DizivUzerUI::Bttn_Pause() {
    if (IsNewcomer() || !canPressButtons || dizivUzerController->IsPaused() ||
        !dizivUzerController->IsRaceGoing())
        return;
    dizivUzerController->SetPause(true);
    pauseMenuObj->SetActive(true);
    SetBackground(true);
    speedometer->SetPaused(true);
    if (DizivUzerController::currentRaceType == DizivUzerController::RaceType::QUICK)
        ForbidRestart();
    else
        restartTextRoutine = Start(UpdateRestartRaceText());
}

void DizivUzerUI::ForbidRestart() {
    _restartRaceText->SetText(FillText(Localized("restart_race"), ""));
    const Color& gray = MVManagers::instance->colorHandler->buttonColorGray->baseColor;
    _restartRaceBttn->ClearOnStartColor();
    _restartRaceBttn->SetColor(gray, gray);
    _restartRaceBttn->SetAlpha(0.3f);
    _restartRaceBttn->SetToPressedWithFunction([this] {
        TooltipsHandler::ShowTooltip(Localized("Quickrace", "quickstart_restart"), *_restartRaceText->object)
            .SetAnchor(ToolTipAnchor::TOP)
            .SetOffset(50)
            .StartBriefly();
    });
}

// The price falls as the car cools down, also while the race stands still.
Routine DizivUzerUI::UpdateRestartRaceText() {
    while (DizivUzerController::currentCar) {
        _restartRaceText->SetText(DizivUzerCarScreen::WithPrice("restart_race"));
        if (DizivUzerCarScreen::CooldownPrice() == 0) break;
        co_await RealSeconds(5);
    }
}

void DizivUzerUI::Bttn_Unpause() {
    if (!dizivUzerController->IsPaused() || !CanPressButtons()) return;
    TooltipsHandler::HideTooltips();
    Stop(restartTextRoutine);
    dizivUzerController->SetPause(false);
    pauseMenuObj->SetActive(false);
    SetBackground(false);
    speedometer->SetPaused(false);
}

void DizivUzerUI::Bttn_LeaveRace() {
    if (!CanPressButtons()) return;
    canPressButtons = false;
    TooltipsHandler::HideTooltips();
    RaceExits::Leave();
}

void DizivUzerUI::PauseIfAway(bool isAway) {
    if (isAway && pauseMenuBttn->IsActiveInScene()) Bttn_Pause();
}

// --- The results

void DizivUzerUI::ShowEndRace() {
    dizivUzerOver->NoteFinish();
    pauseMenuBttn->SetActive(false);
    Tweens::Call(this, 1, [this] { ShowFinishList(); });
}

void DizivUzerUI::ShowFinishList() {
    endObj->SetActive(true);
    SetBackground(true);
    showRaceFinish->SetToRace();
    showRaceFinish->MoveAround();
    ingameObj->SetActive(false);
}

void DizivUzerUI::SetRaceTimes(const Ptr<MVRace>& race, bool holdsRun) {
    showRaceTimes->SetToRace(race);
    notSentObj->SetActive(false);
    if (!holdsRun) TellNotSent("time_not_sent");
    dizivUzerOver->isRunCounted = holdsRun;
}

void DizivUzerUI::ShowTimesMeanwhile(const Ptr<MVRace>& race) {
    showRaceTimes->SetToRace(race);
    TellNotSent("time_waits");
}

void DizivUzerUI::TellNotSent(const char* key) {
    notSentObj->SetActive(true);
    notSent_text->SetText(Localized("dizivuzer", key));
}

void DizivUzerUI::ShowCarScreen() {
    endObj->SetActive(false);
    showRaceTimes->object->SetActive(false);
    dizivUzerOver->object->SetActive(true);
    Get<Cover>()->kind = Cover::Kind::PANEL; // the race has been seen to its end
    dizivUzerOver->SetToCar();
    if (quickRaceReward) ShowReward(*quickRaceReward);
}

bool DizivUzerUI::IsCarShown() const { return dizivUzerOver->object->IsActive(); }

void DizivUzerUI::SetQuickRaceReward(const GenericReward& reward) {
    quickRaceReward = Make<GenericReward>(reward);
    if (dizivUzerOver->object->IsActive()) ShowReward(reward);
}

// The player may have left before the prize was counted, or a load may have brought it before its card did.
void DizivUzerUI::OnDestroyed() {
    if (quickRaceReward && MVManagers::MyPlayer() && !MVManagers::IsQuitting)
        MVManagers::Backend().playerLoad->UpdatePlayerDetails();
}

void DizivUzerUI::ShowReward(const GenericReward& reward) {
    int greens = reward.greens.value_or(0), tools = reward.tools.value_or(0);
    if (greens <= 0 && tools <= 0) return;
    Get<Cover>()->counters = Cover::Counters::SHOW; // there is room for them
    _customToolsObj = &rewardTemplate->Instantiate(dizivUzerOver->toolsPos.Get());
    _customToolsObj->Get<RewardCard>()->HandOut(greens > 0 ? RessourcesIcons::GREENS : RessourcesIcons::TOOLS,
                                                greens > 0 ? greens : tools);
}

void DizivUzerUI::Bttn_Back() {
    if (!CanPressButtons()) return;
    TooltipsHandler::HideTooltips();
    MVResources::instance->xpBar->ShowXPBar(false);
    if (dizivUzerOver->object->IsActive()) {
        canPressButtons = false;
        RaceExits::Continue();
    } else if (endObj->IsActive() && !DizivUzerController::currentRace->skipShowTimes) {
        endObj->SetActive(false);
        showRaceTimes->object->SetActive(true);
        showRaceTimes->PopInPlayers(0);
    } else {
        ShowCarScreen();
    }
}

void DizivUzerUI::Bttn_GoToUpgrade() {
    if (!CanPressButtons()) return;
    MVGameSparksHandler& backend = MVManagers::Backend();
    if (!backend.IsConnectedOrTell()) return;
    canPressButtons = false;
    TooltipsHandler::HideTooltips();
    MVResources::instance->xpBar->ShowXPBar(false);
    // The level-up needs the parts as the backend has counted them.
    backend.playerLoad->UpdatePlayerDetails(WhileAlive(this, &DizivUzerUI::GoToUpgrade),
                                            WhileAlive(this, [this] {
                                                canPressButtons = true;
                                                MVManagers::Backend().ShowCurrentlyNotConnectedMessage();
                                            }));
}

void DizivUzerUI::GoToUpgrade() {
    canPressButtons = !CanLoadScene(); // a message may have come meanwhile
    if (!canPressButtons) RaceExits::GoToUpgrade();
}
