/*
 * Builds the list of achievements: claimable ones in a block of their own, then rows of open ones,
 * then rows of finished ones. UpdateCollectable refreshes all of it, while a change of the group
 * filter only sorts again. SortAchievements fills two lists of ids and makes a placeholder for
 * each row; a little later AttachRows switches the pooling on, and CreateAtIndex fills a
 * placeholder with a pooled row. OnEnabled prepares the pool for this, and OnDisabled clears cells
 * and placeholders.
 */
#include "game/progression/achievements/AchievementList.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/widgets/Graphic.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/core/MVManagers.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/progression/achievements/AchievementHorizontal.h"
#include "game/progression/achievements/AchievementProgress.h"
#include "game/progression/achievements/AchievementVisuals.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/lists/ScrollViewElement.h"
#include <algorithm>

REGISTER_COMPONENT(AchievementList, BasePoolList);

using ListedStatus = PlayerAchievement::PlayerAchievementStatus;

static MVAchievementManager& AchievementManager() { return *MVManagers::instance->mvAchievementManager; }

static ListedStatus StatusOf(const MetadataCollectionAchievement& achievement) {
    // An achievement without goals gets a status that neither the block nor the rows accept, so it
    // is not listed.
    if (achievement.Goals.empty()) return ListedStatus::UNKNOWN;
    auto progress = AchievementManager().GetPlayerAchievementById(achievement.AchievementId);
    return progress ? progress->GetAchievementStatus() : ListedStatus::NORMAL;
}

void AchievementList::SetUpAchievementVisualsList() {
    // The bars are reset before the refresh because SortAchievements reads its group filter from
    // them.
    _achievementProgress->DisableAllProgressBars();
    UpdateCollectable();
}

void AchievementList::UpdateCollectable() {
    // A claim's answer may call this when the list is already hidden; its cells and placeholders
    // are gone then and must not be rebuilt.
    if (!IsActiveAndEnabled()) return;
    std::vector<const MetadataCollectionAchievement*> claimable;
    for (auto* achievement : AchievementManager().Achievements())
        if (StatusOf(*achievement) == ListedStatus::READYTOCLAIM) claimable.push_back(achievement);
    ShowCollectable(claimable);
    CountAchievements();
    SortAchievements();
}

// In rows of three; the last ones are centred.
void AchievementList::ShowCollectable(const std::vector<const MetadataCollectionAchievement*>& claimable) {
    // With 7 claimable, 6 go into full rows and 1 is centred; with 6, none is left over. Three or
    // fewer are all centred.
    size_t count = claimable.size(), inFullRows = count > 3 ? count / 3 * 3 : 0;
    _readyToCollectObj->SetActive(count > 0);
    _collectParent->SetActive(inFullRows > 0);
    remainderParent->SetActive(inFullRows < count);
    std::vector<Ref<AchievementVisuals>> cells;
    for (size_t i = 0; i < count; ++i) {
        AchievementVisuals& cell = CollectableCell(claimable[i]->AchievementId);
        // CollectableCell does not add the cells it makes to the member list, so a cell missing
        // there is new. Only new ones pop, and those kept from the last refresh stay still.
        bool isNew = std::ranges::find(_collectableAchievements, &cell) == _collectableAchievements.end();
        cell.object->SetParent(i < inFullRows ? _collectParent.Get() : remainderParent.Get(), false);
        // Moving each cell to the end in turn gives the cells the order of the claimable list.
        cell.object->MakeLast();
        cell.SetToAchievement(*claimable[i]);
        if (isNew) cell.Pop(0.2f + 0.1f * float(i));
        cells.emplace_back(&cell);
    }
    // The exchange stores the new cells and returns the old ones; those not used again belong to
    // achievements no longer claimable.
    for (auto& cell : std::exchange(_collectableAchievements, cells))
        if (std::ranges::find(cells, cell) == cells.end()) cell->object->Destroy();
}

AchievementVisuals& AchievementList::CollectableCell(const Guid& achievementId) {
    for (auto& cell : _collectableAchievements)
        if (cell->achievementGuid == achievementId) return *cell;
    // The parent is provisional: ShowCollectable moves the cell to where its position belongs.
    return *claimableTemplate->Instantiate(remainderParent.Get()).Get<AchievementVisuals>();
}

void AchievementList::CountAchievements() {
    // Counts goals, not achievements: one with three collected goals adds 3 to its group.
    OrderedMap<AchievementGroup, int> collected;
    for (auto* achievement : AchievementManager().Achievements())
        if (auto progress = AchievementManager().GetPlayerAchievementById(achievement->AchievementId))
            collected[achievement->Group] += int(progress->goals.size());
    _achievementProgress->SetProgressAmount(collected);
}

void AchievementList::DisableProgressBars(AchievementGroup group) {
    _achievementProgress->DisableProgressBarsBaseOnGroup(group);
    SortAchievements();
}

void AchievementList::SortAchievements() {
    scrollRect->StopMovement();
    TooltipsHandler::HideTooltips();
    Ids &open = _sortetAchievementList, &done = _doneSortetAchievementList;
    open.clear();
    done.clear();
    std::optional<AchievementGroup> filter = _achievementProgress->EnabledGroup();
    for (auto* achievement : AchievementManager().Achievements()) {
        if (filter && achievement->Group != *filter) continue;
        ListedStatus status = StatusOf(*achievement);
        // READYTOCLAIM goes into neither list, as the block of claimable ones already shows it.
        if (status == ListedStatus::COLLECTED) done.push_back(achievement->AchievementId);
        if (status == ListedStatus::NORMAL || status == ListedStatus::LOCKED)
            open.push_back(achievement->AchievementId);
    }
    // Locked achievements move behind the others, and the order within both parts is kept: locked
    // A, B, locked C, D becomes B, D, A, C.
    std::ranges::stable_partition(open,
                                  [](auto& id) { return !AchievementManager().IsAchievementLocked(id); });

    ClearEmptyButtonsList();
    // The rows may pop again after each sort, although pooled ones have done so before.
    for (auto* row : _poolParent->GetAllInChildren<AchievementHorizontal>(true)) row->ResetShouldPop();
    // The rows of both lists are counted apart, so the finished achievements begin a row of their
    // own.
    for (size_t row = 0; row < RowsFor(open) + RowsFor(done); ++row)
        CreateEmptyPoolObj(*scrollRect->Content(), int(row));
    _doneAchievements->SetActive(false);
    _lastSort = Clock::Time();
    listInstantiated = true;
    // The old placeholders are gone only after this frame.
    shouldUpdatePooledObjects = false;
    MainQueue::After(10, [this] { AttachRows(); }, this);
}

void AchievementList::AttachRows() {
    // The list may have been disabled during the wait, and its placeholders cleared.
    if (!listInstantiated) return;
    constexpr int ChildrenBeforeRows = 2;
    _doneAchievements->SetActive(!_doneSortetAchievementList.empty());
    // Moved to the end first, so that its old place does not shift the rows when the index is set.
    // With 4 open rows the index is 4 + 2 = 6, right behind them.
    _doneAchievements->MakeLast();
    _doneAchievements->SetSiblingIndex(int(RowsFor(_sortetAchievementList)) + ChildrenBeforeRows);
    // The layout has to be settled before the scroll check below works out which rows to fill.
    Layout::Rebuild(*scrollRect->Content());
    shouldUpdatePooledObjects = true;
    OnPoolListScroll();
}

void AchievementList::CreateAtIndex(int index) {
    // The index runs through the open rows and on into the finished ones. With 4 open rows, index
    // 5 is the second finished row, which starts at id 3 if a row holds three.
    size_t row = size_t(index), openRows = RowsFor(_sortetAchievementList);
    const Ids& ids = row < openRows ? _sortetAchievementList : _doneSortetAchievementList;
    size_t first = (row < openRows ? row : row - openRows) * horizontalAmount;
    std::vector<const MetadataCollectionAchievement*> shown;
    // The minimum cuts the last row short when the ids run out, and an id without an achievement
    // is left out.
    for (size_t i = first; i < std::min(first + horizontalAmount, ids.size()); ++i)
        if (auto* achievement = AchievementManager().GetAchievementById(ids[i])) shown.push_back(achievement);

    ScrollViewElement& place = *emptyButtons.at(row);
    Object& made = GetObjFromPool(*place.object, rowTemplate);
    made.GetRect().SetAnchoredPosition({0, 0});
    place.SetChildObj(&made);
    made.Get<AchievementHorizontal>()->SetToAchievements(shown);
    // Only rows made shortly after a sort pop; those that scrolling brings in later appear at
    // once.
    if (Clock::Time() - _lastSort < 1) made.Get<AchievementHorizontal>()->Pop();
}

void AchievementList::OnLateUpdate() {
    constexpr float MorphWay = 100;
    // The height of the undocked anchor as seen from the docked one. Above 0 the list has scrolled
    // far enough for the bars to move to the docked anchor.
    float passed =
        _achievementParentDocked->transform.PointToLocal(_achievementParentUndocked->transform.Position()).y;
    Object* anchor = passed > 0 ? _achievementParentDocked.Get() : _achievementParentUndocked.Get();
    Object& bars = *_achievementProgress->object;
    // The parent changes only when the anchor does, so the position is not reset each frame.
    if (bars.Parent() != anchor) {
        bars.SetParent(anchor, false);
        bars.GetRect().SetAnchoredPosition({0, 0});
    }
    // A height of 50 gives 0.5. Nothing is clamped here, so values below 0 and above 1 are passed
    // on too.
    _achievementProgress->SetMorfAmount(passed / MorphWay, false);
}

void AchievementList::OnEnabled() {
    CreatePoolObj(*_poolParent);
    // Both sections stay hidden until ShowCollectable and AttachRows know whether they have
    // something to show.
    _readyToCollectObj->SetActive(false);
    _doneAchievements->SetActive(false);
    scrollRect->StopMovement();
    scrollRect->Content()->GetRect().SetAnchoredY(0);
    // The bars stay whole where the list fades out.
    for (Graphic* part : _achievementProgress->object->GetAllInChildren<Graphic>(true))
        part->SetMasked(false);
}

void AchievementList::OnDisabled() {
    // The member list is emptied before the cells are destroyed, so no later refresh finds them. A
    // cell may already be gone, hence the test.
    for (auto& cell : std::exchange(_collectableAchievements, {}))
        if (cell) cell->object->Destroy();
    // Stops an AttachRows that is still waiting.
    listInstantiated = false;
    if (_poolParent) ClearEmptyButtonsList(); // else the game ends
}
