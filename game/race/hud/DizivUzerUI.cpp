#include "game/race/hud/DizivUzerUI.h"
#include "engine/core/Culture.h"
#include "engine/scene/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/Slider.h"
#include "game/race/DizivUzerController.h"
#include "game/race/RaceExits.h"
#include "game/race/car/CarController.h"
#include "game/race/ghost/DizivUzerReplay.h"
#include "game/race/hud/DizivUzerCarScreen.h"
#include "game/race/hud/IntroCamera.h"
#include "game/race/hud/ShowRaceFinish.h"
#include "game/race/hud/ShowRaceOpponent.h"
#include "game/race/hud/Speedometer.h"
#include "game/race_org/MVOnboarding.h"
#include "game/shell/MVSceneloader.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/shell/settings/MVGraphicsHandler.h"
#include "game/ui/MVResources.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/motion/ScrewedLinesAnimated.h"
#include "game/ui/resources/XPBar.h"

REGISTER_COMPONENT(DizivUzerUI);

static constexpr float HeaderOutOfView = 300;
static constexpr float Dimmed = 0.5f;
static constexpr int Tips = 3;

using OnboardingState = MVOnboarding::OnboardingState;
using ShadowMode = MVGraphicsHandler::ShadowMode;

void DizivUzerUI::OnCreated() {
    ShowTip();
    specialRaceScrewedLinesAnimated->ResetLines();
    SetIngameHeader(false);
}

void DizivUzerUI::ShowTip() {
    if (LocalizationManager::instance)
        SetTextlist(tipTextList, LocalizationManager::GetLozalizedString("tip" + std::to_string(tipText)));
    tipText = (tipText + 1) % Tips;
}

// The start.

void DizivUzerUI::ShowRaceStartScreen() {
    bool isTestDrive = !DizivUzerController::currentRace;
    startPracticeObj->SetActive(isTestDrive);
    startRaceObj->SetActive(!isTestDrive);
    showRaceStart->SetCloseupObj(!isTestDrive);
    MVGraphicsHandler::SetShadowDistance(isTestDrive ? ShadowMode::FAR : ShadowMode::NEAR);
    ShowTestDriveButtons(isTestDrive);
    if (isTestDrive) return SetBackgroundInstant(true);
    dizivUzerController->carController->SetCarGraphics(false);
    showRaceStart->SetOpponent(dizivUzerController->raceReplay->ghostParticipant);
    if (showRaceStart->CouldNotMoveUp()) showRaceStart->MoveUpGroup();
}

void DizivUzerUI::ShowTestDriveButtons(bool isTestDrive) {
    for (auto& button : {restartButton, changeLevelButtons, testQuitBttn}) button->SetActive(isTestDrive);
}

void DizivUzerUI::ShowIngameRace(bool isTestDrive) {
    pauseMenuBttn->SetActive(!isTestDrive && MVOnboarding::GetCurrentState() == OnboardingState::DONE);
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

// The race.

void DizivUzerUI::SetIngameHeader(bool set) {
    RectTransform& header = ingameParent->GetRect();
    header.SetAnchoredPosition({header.AnchoredPosition().x, HeaderOutOfView});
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

// New players are led through their first two races.
bool DizivUzerUI::CanPause() const { return MVOnboarding::GetCurrentState() > OnboardingState::SECONDRACE; }

void DizivUzerUI::Bttn_Pause() {
    if (!CanPause() || dizivUzerController->IsPaused()) return;
    dizivUzerController->SetPause(true);
    pauseMenuObj->SetActive(true);
    SetBackground(true);
    speedometer->SetPaused(true);
}

void DizivUzerUI::Bttn_Unpause() {
    if (!CanPause()) return;
    TooltipsHandler::HideTooltips();
    dizivUzerController->SetPause(false);
    pauseMenuObj->SetActive(false);
    SetBackground(false);
    speedometer->SetPaused(false);
}

void DizivUzerUI::Bttn_LeaveRace() {
    TooltipsHandler::HideTooltips();
    RaceExits::Leave();
}

// The results.

void DizivUzerUI::ShowEndRace() {
    dizivUzerOver->NoteFinish();
    Tweens::Call(this, 1, [this] { ShowFinishList(); });
}

void DizivUzerUI::ShowFinishList() {
    endObj->SetActive(true);
    SetBackground(true);
    showRaceFinish->SetToRace();
    showRaceFinish->MoveAround();
    ingameObj->SetActive(false);
}

void DizivUzerUI::ShowCarScreen() {
    endObj->SetActive(false);
    dizivUzerOver->object->SetActive(true);
    dizivUzerOver->SetToCar();
}

void DizivUzerUI::Bttn_Back() {
    if (endObj->IsActive()) return ShowCarScreen();
    if (MVSceneloader::instance->IsLoading() || !std::exchange(canPressButtons, false)) return;
    TooltipsHandler::HideTooltips();
    MVResources::instance->xpBar->ShowXPBar(false);
    RaceExits::Continue();
}

void DizivUzerUI::Bttn_GoToUpgrade() {
    if (!std::exchange(canPressButtons, false)) return;
    TooltipsHandler::HideTooltips();
    RaceExits::GoToUpgrade();
}
