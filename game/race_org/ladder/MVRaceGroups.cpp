#include "game/race_org/ladder/MVRaceGroups.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/assets/Template.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/BackendSettings.h"
#include "game/data/cars/BaseInventoryItem.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/RaceGroup.h"
#include "game/race_org/divisions/RaceGroupLayout3DElement.h"
#include "game/race_org/divisions/RaceHelpers.h"
#include "game/race_org/ladder/FriendMarkers.h"
#include "game/race_org/ladder/RaceGroupVisuals.h"
#include "game/social/friends/MVSocial.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/loading/MVSceneloader.h"
#include <algorithm>

REGISTER_COMPONENT(MVRaceGroups);

float MVRaceGroups::HeightOfPoints(float points) {
    int rank = RaceHelpers::GetRankByPoints(points);
    return (float(rank) + RaceHelpers::GetRankCompletion(rank, points)) * raceGroupVisualHeight;
}

void MVRaceGroups::OnStarted() {
    if (!MVManagers::instance) return; // the scene is run alone
    ShowPoints();
    Object* ownRow = CreateRows();
    Layout::RebuildAll();
    if (ownRow) MoveToRectTransform(*ownRow, -MVscreenresolutionHelper::LocalScreenHeight() / 3);
    scrollView->SetVelocity({0, -300});
    OnScroll();
    friendMarkers->Show(MVSocial::friendList);
}

void MVRaceGroups::ShowPoints() {
    float points = RaceHelpers::MyPoints();
    _progressionText->SetText(Culture::Current().Format(points, "N0") + " <sprite=43 tint=1>");
    _progressionText->SetColor(RaceGroup::OfRank(RaceHelpers::MyRank()).raceGroupColor);
    _progressionSlider->GetRect().SetSize({16, HeightOfPoints(points)});
}

// The rarest first. The lowest division brings none.
static std::vector<const BaseInventoryItem*> AccessoriesOfDivision(int index) {
    std::vector<const BaseInventoryItem*> items;
    for (auto& item : MVManagers::instance->mvPlayerinventory->accessoryTemplates)
        if (index > 0 && item->RaceGroup() == index) items.push_back(item.Get());
    std::ranges::sort(items, std::greater(),
                      [](auto* item) { return std::pair(item->Rareness(), item->key); });
    return items;
}

Object* MVRaceGroups::CreateRows() {
    Object* ownRow = nullptr;
    int ownIndex = RaceGroup::TranslateRaceRank(RaceHelpers::MyRank());
    constexpr int MostRows = 50; // a wrong number would fill the memory
    for (int rank = 0; rank < std::min(RaceHelpers::Ladder().NumberOfDivisions, MostRows); ++rank) {
        int index = RaceGroup::TranslateRaceRank(rank);
        const RaceGroup& group = RaceGroup::OfRank(rank);
        topImage->SetColor(group.raceGroupColor);
        if (rank == 0) bottomImage->SetColor(group.raceGroupColorDarker);
        auto& row = *rowTemplate->Instantiate(rowsParent.Get()).Get<RaceGroupVisuals>();
        row.SetToRacegroup(rank, group, AccessoriesOfDivision(index), CreateCarCamera(index, group));
        if (index > ownIndex) row.DisableRaceGroup();
        if (index == ownIndex) ownRow = row.object;
        row.object->MakeFirst();
    }
    return ownRow;
}

AssetPtr<Texture> MVRaceGroups::CreateCarCamera(int index, const RaceGroup& group) {
    Object& stage = group.layoutTemplate.LoadNow()->Instantiate(stagesParent.Get());
    stage.transform.SetLocalPosition({float(index) * 20, 0, 0});
    auto& lineUp = *stage.Get<RaceGroupLayout3DElement>();
    lineUp.SetBackgroundColor(group.raceGroupColor, group.raceGroupColorDarker);
    stages.push_back({&lineUp});
    return lineUp.CreateRenderTexture(750, 360, 2).Shared();
}

void MVRaceGroups::MoveToRectTransform(const Object& target, float yOffset) {
    auto heightOf = [&](const Object& part) {
        return scrollView->GetTransform().PointToLocal(part.transform.Position()).y;
    };
    Object& content = *scrollView->Content();
    content.GetRect().SetAnchoredY(heightOf(content) - heightOf(target) + yOffset);
    scrollView->SetVerticalPosition(Clamp01(scrollView->NormalizedPosition().y));
}

// Only the stages near the view are filmed.
void MVRaceGroups::OnScroll() {
    float position = scrollView->NormalizedPosition().y, count = float(stages.size());
    float reach = 1.5f * MVscreenresolutionHelper::CanvasHeight / (count * raceGroupVisualHeight);
    for (float rank = 0; auto& [lineUp, hasCars] : stages) {
        bool isNear = count == 1 || std::abs(position - rank++ / (count - 1)) < reach;
        lineUp->object->SetActive(isNear);
        if (isNear && !std::exchange(hasCars, true)) lineUp->InstantiateCars();
    }
}

void MVRaceGroups::OnDestroyed() { TooltipsHandler::HideTooltips(); }

// A newcomer has nowhere else to go from the list.
void MVRaceGroups::Bttn_Back() {
    bool isNewcomer = MVOnboarding::GetCurrentState() != MVOnboarding::OnboardingState::DONE;
    isNewcomer ? MVSceneloader::instance->LoadSceneDisableBack(SCENES::MVRaces)
               : MVSceneloader::instance->LoadScene(SCENES::MVRaces);
}

void MVRaceGroups::Bttn_CurrentPoints() {
    RaceGroupVisuals::Explain(*_progressionText, Localized("racegroup_points"), ToolTipAnchor::TOP, 30);
}
