#include "game/progression/achievements/ShowAchievements.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/outside/SocialManager.h"
#include "game/progression/achievements/AchievementDetail.h"
#include "game/progression/achievements/AchievementList.h"
#include "game/progression/achievements/AchievementPopIn.h"
#include "game/ui/Cover.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/loading/MVSceneloader.h"
#include <algorithm>

REGISTER_COMPONENT(ShowAchievements);

static bool IsPlayerFree() { return !Cover::IsAny() && !MVSceneloader::instance->IsLoading(); }

void ShowAchievements::OnCreated() {
    if (!instance) instance = this;
}

void ShowAchievements::OnStarted() {
    MVManagers::Backend().playerLoad->onAchievementChanges.Add(
        this, [this](auto& changes) { AddToAchievementChangeList(changes); });
    MVSceneloader::instance->onSceneLoaded.Add(this, [this](SCENES) {
        SkipAchievementPopin();
        Close();
    });
}

void ShowAchievements::OnUpdate() {
    if (_achievementPopIn->IsShowing() && !IsPlayerFree()) SkipAchievementPopin();
    if (!CanShowAchievementPopIn()) return;
    Ptr<AchievementChanges> change = achievementChangesList.front();
    achievementChangesList.pop_front();
    _achievementPopIn->SetToAchievementChange(*change);
}

void ShowAchievements::ForgetPlayer() {
    achievementChangesList.clear();
    SkipAchievementPopin();
    Close();
}

void ShowAchievements::Close() {
    request.Drop();
    detail->Close();
    if (std::exchange(_isShowingAchievemetns, false)) Slide(false);
}

// --- Looks

ShowAchievements::AchievementGroupIcon
ShowAchievements::GetAchievementGroupIcon(AchievementGroup group) const {
    auto found = std::ranges::find(achievementGroupIcons, group, &AchievementGroupIcon::group);
    return found != achievementGroupIcons.end() ? *found : AchievementGroupIcon{group, {}, unknownGroupIcon};
}

AssetPtr<Sprite>
ShowAchievements::GetAchievementIcon(const MetadataCollectionAchievement& achievement) const {
    for (auto& icon : _achievementIcons)
        if ((icon->name + ".png").ends_with("/" + achievement.IconFilename)) return icon;
    return GetAchievementGroupIcon(achievement.Group).groupIcon;
}

// --- The screen

void ShowAchievements::ShowPlayerAchievements(bool open, const Guid& achievementId) {
    if (_fading || MVMessage::IsShowingToolbox()) return;
    achievementChangesList.clear();
    TooltipsHandler::HideTooltips();
    _isShowingAchievemetns = open;
    _achievementCanvas->SetActive(true);
    _backObj->SetActive(open);
    if (open) MVSoundManager::Play(&MVSoundManager::ss_Swipe);
    if (MVManagers::Settings()->achievements.isEnabled()) {
        if (open) _achievementList->SetUpAchievementVisualsList(); // from what is known
        MVManagers::Backend().progression->GetPlayerAchievements(
            request.Only(this, [=, this] { OnAchievementsArrived(achievementId); }));
    }
    Slide(open);
}

void ShowAchievements::OnAchievementsArrived(const Guid& achievementId) {
    if (!_isShowingAchievemetns) return;
    _achievementList->SetUpAchievementVisualsList();
    if (achievementId.IsEmpty()) return;
    auto showMedal = [=, this] {
        auto progress = MVManagers::instance->mvAchievementManager->GetPlayerAchievementById(achievementId);
        auto* goal = progress ? progress->GetCurrentGoal() : nullptr;
        if (goal && _isShowingAchievemetns)
            detail->ShowSpeceficAchievement(achievementId, goal->AchievementGoalId);
    };
    MainQueue::After(250, showMedal, this);
}

void ShowAchievements::Slide(bool open) {
    auto place = [this](float hidden) {
        slidingPanel->GetRect().SetAnchoredPosition(
            {MVscreenresolutionHelper::LocalScreenWidth() * hidden, 0});
        _backgroundCanvasGroup->SetAlpha(1 - hidden);
    };
    _fading = true;
    place(open);
    Tweens::Cancel(*this);
    Tweens::Value(this, open, !open, 0.2f, place).With(Ease::QuadOut).Unscaled().OnComplete([=, this] {
        _fading = false;
        _achievementCanvas->SetActive(open);
    });
}

void ShowAchievements::Bttn_HidePlayerAchievements() {
    ShowPlayerAchievements(false);
    onSeen.Raise();
}

void ShowAchievements::Bttn_ShowNativeAchievements() { SocialManager::ShowNativeAchievementProgress(); }

// --- Progress

void ShowAchievements::AddToAchievementChangeList(const std::vector<Ptr<AchievementChanges>>& changes) {
    if (!MVManagers::Settings()->achievements.isEnabled()) return;
    if (achievementChangesList.empty()) achievementWait = Clock::RealSeconds() + 0.25;
    for (auto& change : changes) {
        SocialManager::SetAchievementProgress(change->achievement_id, change->GetNewCounter());
        MVManagers::instance->mvAchievementManager->AddToPlayerAchievement(change->achievement_id,
                                                                           change->new_counter);
        if (!_isShowingAchievemetns) Enqueue(change);
    }
    if (_isShowingAchievemetns && !changes.empty()) _achievementList->UpdateCollectable();
}

// Steps of the same achievement that wait are told as one.
void ShowAchievements::Enqueue(const Ptr<AchievementChanges>& change) {
    for (auto& waiting : achievementChangesList)
        if (waiting->achievement_id == change->achievement_id) {
            waiting->new_counter = change->new_counter;
            return;
        }
    achievementChangesList.push_back(change);
}

bool ShowAchievements::CanShowAchievementPopIn() const {
    return !achievementChangesList.empty() && Clock::RealSeconds() >= achievementWait &&
           !_achievementPopIn->IsShowing() && IsPlayerFree();
}

void ShowAchievements::SkipAchievementPopin() { _achievementPopIn->ForceBreakPopin(); }
