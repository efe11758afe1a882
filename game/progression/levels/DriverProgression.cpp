#include "game/progression/levels/DriverProgression.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/progression/levels/ClaimedReward.h"
#include "game/progression/levels/track/DriverProgressionButton.h"
#include "game/progression/levels/track/DriverProgressionRewardsUI.h"
#include "game/progression/levels/track/LevelTrack.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/message/RequestProblem.h"

REGISTER_COMPONENT(DriverProgression);

static constexpr double ScrollReportPause = 2;

void DriverProgression::OnCreated() {
    instance = this;
    MVGameSparksHandler& backend = MVManagers::Backend();
    backend.playerLoad->onLoaded.Add(this, [this] { OnPlayerLoaded(); });
    backend.progression->onClaimed.Add(this, [this](const ProgressionRequests::Claim& claim) {
        if (!IsActiveAndEnabled()) return;
        for (auto& reward : claim.rewards)
            CreateClaimVisuals(claim.step, claim.reward, reward, claim.isLevel, false);
    });
    backend.progression->onClaimedAll.Add(this, [this](auto& claimed) { CreateMultipleVisuals(claimed); });
}

void DriverProgression::ShowDriverProgression() {
    MVManagers::Backend().playerLoad->SetSavedPlayerProgression();
    auto& progression = MVManagers::MyPlayer()->driver_progression;
    if (!progression) return;
    progression->goneOverOnePercent = false;
    pressedOnce = isFading = false;
    _lastSendToGameSparks = Clock::Time() + ScrollReportPause;
    MVGameSparksAnalysis::FirebaseSetCurrentScreen("DriverProgression");
    MVSoundManager::Play(&MVSoundManager::ss_Swipe);

    object->SetActive(true);
    track->InstantiateDriverProgressionUI();
    Tweens::Cancel(*_canvasGroup);
    _canvasGroup->SetAlpha(0);
    _canvasGroup->FadeTo(1, 0.25f).With(Ease::QuadOut);
}

void DriverProgression::OnUpdate() {
    ProgressionRequests& backend = *MVManagers::Backend().progression;
    if (Clock::Time() <= _lastSendToGameSparks ||
        track->HighestLoadedLevel() <= backend.highestLoadedLevelSent)
        return;
    backend.highestLoadedLevelSent = track->HighestLoadedLevel();
    _lastSendToGameSparks = Clock::Time() + ScrollReportPause;
    backend.FrontEndAchievementSetValue(AchievementCategory::DriverProgressionLevelScrolled,
                                        backend.highestLoadedLevelSent);
}

// --- Leaving

void DriverProgression::HideDriverProgression() {
    TooltipsHandler::HideTooltips();
    MVGameSparksHandler& backend = MVManagers::Backend();
    if (!backend.IsOnlineAndConnected()) {
        Close();
        backend.ShowCurrentlyNotConnectedMessage();
    } else if (pressedOnce || backend.myPlayer->driver_progression->AmountOfUnclaimedRewards() == 0) {
        FadeOut();
    } else {
        backend.progression->ClaimDriverProgressionAll(WhileAlive(this, RequestProblem::TellBriefly));
        pressedOnce = true;
    }
}

void DriverProgression::FadeOut() {
    if (std::exchange(isFading, true)) return;
    onLeft.Raise();
    MVGameSparksAnalysis::FirebaseSetCurrentScreen(std::string(NameOf(SCENES::MVLobby)));
    MVManagers::Backend().playerLoad->UpdatePlayerDetails();
    Tweens::Cancel(*_canvasGroup);
    _canvasGroup->FadeTo(0, 0.15f).With(Ease::QuadOut).OnComplete([this] { Close(); });
}

void DriverProgression::Close() {
    track->Clear();
    object->SetActive(false);
}

// --- Claims

void DriverProgression::ClaimReward(DriverProgressionButton& button, const TrackStop& stop, int reward) {
    MVGameSparksHandler& backend = MVManagers::Backend();
    if (!backend.IsConnectedOrTell()) return;
    button.SetCollected();
    auto onError = WhileAlive(instance.Get(), RequestProblem::TellBriefly);
    if (stop.IsLevelReward())
        backend.progression->ClaimDriverProgressionLevel(stop.Step(), reward, onError);
    else
        backend.progression->ClaimDriverProgressionStep(stop.Step(), reward, onError);
}

void DriverProgression::CreateClaimVisuals(int step, int rewardID, const DriverProgressionReward& reward,
                                           bool isLevelReward, bool fast) {
    auto* group = track->FindGroup(step, isLevelReward);
    auto* button = group ? group->GetButton(rewardID) : nullptr;
    if (button) button->SetCollected();
    if (group && group->GetStop().State() == RewardState::COLLECTED) group->ShowState();
    track->PopOutButtons();
    if (!fast) track->FollowClaims();
    ClaimedReward::Play(reward, button ? button->object : nullptr, fast);
    // All else is seen flying to its counter. Of several things at once the first stays to be read.
    if (button && button->OpensSomething() && !(fast && TooltipsHandler::IsShowingTooltip()))
        button->ShowTooltip();
}

void DriverProgression::CreateMultipleVisuals(const DriverProgressionClaimAllReward& claimAll) {
    if (!IsActiveAndEnabled()) return;
    float wait = 0;
    for (bool isLevelReward : {true, false})
        for (auto& reward : isLevelReward ? claimAll.levelRewards : claimAll.stepRewards) {
            auto* group = track->FindGroup(reward.stepID, isLevelReward);
            if (auto* button = group ? group->GetButton(reward.rewardID) : nullptr) button->HoldDown();
            Start(WaitToClaim(reward, isLevelReward, wait));
            wait += 0.1f;
        }
}

Routine DriverProgression::WaitToClaim(DriverProgressionReward reward, bool isLevelReward, float wait) {
    co_await Seconds{wait};
    CreateClaimVisuals(reward.stepID, reward.rewardID, reward, isLevelReward, true);
}

void DriverProgression::OnPlayerLoaded() {
    StopAll(); // the new record holds those rewards already
    track->ShowStates();
}
