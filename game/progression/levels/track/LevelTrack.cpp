#include "game/progression/levels/track/LevelTrack.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/core/MVManagers.h"
#include "game/data/player/GSPlayer.h"
#include "game/progression/levels/track/DriverProgressionRewardsUI.h"
#include "game/progression/levels/track/RewardButtonPool.h"
#include "game/progression/levels/track/XPMarker.h"
#include <algorithm>

REGISTER_COMPONENT(LevelTrack);

static int DriverLevel() { return MVManagers::MyPlayer()->driver_progression->GetRawLevel(); }

void LevelTrack::InstantiateDriverProgressionUI() {
    Clear();
    plan = TrackPlan([this](const TrackReward& reward) { return _driverProgressionPool->WidthOf(reward); });
    _scrollRect->Content()->GetRect().SetHeight(plan.Height());
    marker->object->SetActive(!plan.IsEmpty());
    if (plan.IsEmpty()) return;

    marker->SetCurrentXP(plan, true);
    MoveToLowestStep();
    UpdateCurrentDriverProgressionPosition();
    FillMeters();
    // A beginner has to scroll for the first step of looking ahead.
    _highestLoadedLevel = std::min(DriverLevel() + (DriverLevel() > 9), plan.LastLevel());
}

void LevelTrack::Clear() {
    for (auto& level : std::exchange(levels, {})) level->DestroyALevelObj();
    StopGlide();
    plan = {};
    _highestLoadedLevel = -1;
}

// --- Moving

float LevelTrack::ViewTop() const { return _scrollRect->Content()->GetRect().AnchoredPosition().y; }

float LevelTrack::Reachable(float viewTop) const {
    return std::max(std::min(viewTop, plan.Height() - view.height), 0.0f);
}

void LevelTrack::Glide(float viewTop, float seconds) {
    StopGlide();
    _scrollRect->StopMovement();
    Tweens::MoveAnchoredY(*_scrollRect->Content(), viewTop, seconds).With(Ease::QuadOut);
}

void LevelTrack::StopGlide() { Tweens::Cancel(*_scrollRect->Content()); }

void LevelTrack::MoveToLowestStep() {
    constexpr float Drift = 120; // shows that there is more above
    view.height = object->GetRect().Size().y;
    const TrackStop* next = plan.NextToClaim();
    float top = Reachable(next ? next->depth - view.height / 3 - Drift : marker->Depth() - view.height / 2);
    _scrollRect->Content()->GetRect().SetAnchoredY(Reachable(top + Drift));
    view.seenFrom = top - TrackPlan::LineHeight;
    Glide(top, 0.7f);
}

void LevelTrack::FollowClaims() {
    const TrackStop* next = plan.NextToClaim();
    if (next && next->depth < ViewTop() + TrackPlan::LineHeight)
        Glide(Reachable(next->depth - view.height / 2), 0.7f);
}

void LevelTrack::Bttn_MoveToCurrentLevel() {
    bool isNear = std::ranges::any_of(levels, [](auto& level) { return level->Number() == DriverLevel(); });
    if (isNear)
        Glide(Reachable(marker->Depth() - view.height / 2), 0.75f);
    else
        InstantiateDriverProgressionUI();
}

void LevelTrack::OnLateUpdate() {
    auto player = MVManagers::MyPlayer();
    if (plan.IsEmpty() || !player || !player->driver_progression) return;
    UpdateCurrentDriverProgressionPosition();
    UpdateCurrentXP();
}

void LevelTrack::UpdateCurrentDriverProgressionPosition() {
    constexpr float PopInBelowEdge = 20;
    view.top = ViewTop();
    view.height = object->GetRect().Size().y;
    view.seenFrom = std::min(view.seenFrom, view.top + PopInBelowEdge);
    LoadLevelsInReach();
    for (auto& level : levels) level->UpdateCurrentPosition(view);
}

void LevelTrack::UpdateCurrentXP() {
    marker->SetCurrentXP(plan, false);
    FillMeters();
}

void LevelTrack::FillMeters() {
    float earned = MVManagers::MyPlayer()->driver_progression->CurrentLevelXPPercentage();
    for (auto& level : levels)
        level->SetXPAmount(Clamp01(float(DriverLevel() - level->Number()) + Clamp01(earned)),
                           marker->PassedOf(level->Number()));
}

// --- Building

void LevelTrack::LoadLevelsInReach() {
    int highest = plan.LevelAt(view.top - 1000), lowest = plan.LevelAt(view.top + view.height + 500);
    // One more may stay at each end, so that a trembling finger does not build it again and again.
    std::erase_if(levels, [=](auto& level) {
        bool isFar = level->Number() < lowest - 1 || level->Number() > highest + 1;
        if (isFar) level->DestroyALevelObj();
        return isFar;
    });
    if (levels.empty()) levels.push_back(InstantiateDriverProgressionLevel(lowest));
    while (levels.front()->Number() > lowest) LoadPrevious();
    while (levels.back()->Number() < highest) LoadNext();
}

void LevelTrack::LoadPrevious() {
    levels.push_front(InstantiateDriverProgressionLevel(levels.front()->Number() - 1));
}

void LevelTrack::LoadNext() {
    levels.push_back(InstantiateDriverProgressionLevel(levels.back()->Number() + 1));
    levels.back()->object->MakeFirst(); // the end of the level below reaches into it
    bool isPlayersMove = !Tweens::IsTweened(*_scrollRect->Content());
    if (isPlayersMove) _highestLoadedLevel = std::max(_highestLoadedLevel, levels.back()->Number());
}

Ref<DriverProgressionLevelUI> LevelTrack::InstantiateDriverProgressionLevel(int level) {
    Ref section = _levelTemplate->Instantiate(levelsParent.Get()).Get<DriverProgressionLevelUI>();
    section->SetToSection(plan.SectionOf(level), level == plan.LastLevel(), *_driverProgressionPool);
    return section;
}

// --- Groups

std::vector<DriverProgressionRewardsUI*> LevelTrack::Groups() const {
    std::vector<DriverProgressionRewardsUI*> built;
    for (auto& level : levels)
        for (auto& group : level->Groups())
            if (group) built.push_back(group.Get());
    return built;
}

DriverProgressionRewardsUI* LevelTrack::FindGroup(int step, bool isLevelReward) const {
    for (auto* group : Groups())
        if (group->GetStop().Step() == step && group->GetStop().IsLevelReward() == isLevelReward)
            return group;
    return nullptr;
}

void LevelTrack::ShowStates() {
    for (auto* group : Groups()) group->ShowState();
}

void LevelTrack::PopOutButtons() {
    for (auto* group : Groups()) group->PopOutButtons();
}
