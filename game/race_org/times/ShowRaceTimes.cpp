#include "game/race_org/times/ShowRaceTimes.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/layout/Layout.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/Car.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/garage/widgets/StatsRating.h"
#include "game/race_org/LocalTimes.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/race_org/times/ParticipantReward.h"
#include "game/race_org/times/ShowRaceLocalCar.h"
#include "game/race_org/times/ShowRaceParticipant.h"
#include <algorithm>

REGISTER_COMPONENT(ShowRaceTimes);

static constexpr size_t SlidingRows = 8; // one after the other; the rest comes with the last of them

static int ToolboxOf(const MVRace::Participant& entrant) {
    return entrant.reward && !entrant.disqualified ? entrant.reward->toolbox_id : -1;
}

void ShowRaceTimes::SetToRace(const Ptr<MVRace>& race) {
    thisRace = race;
    if (_hasPopedIn && object->IsActiveInScene()) _waitToPopIn = true; // newer times of what is being read
    _instantiated = _hasPopedIn = false;
    for (size_t id = 0; id < _participantRewards.size(); ++id) {
        _participantRewards[id]->ClearFollowTransforms();
        _participantRewards[id]->SetToToolbox(int(id));
    }
    loadingObj->SetActive(true);
    Stop(setGlobalRoutine);
    buildWhenShown = !object->IsActiveInScene();
    if (!buildWhenShown) setGlobalRoutine = Start(SetGlobal(true));
    SetLocal();
}

void ShowRaceTimes::OnEnabled() {
    if (std::exchange(buildWhenShown, false)) setGlobalRoutine = Start(SetGlobal(false));
}

// The list makes way for the winner's car when that folds out.
void ShowRaceTimes::OnLateUpdate() {
    constexpr float Gap = 8;
    const RectTransform& winner = currentRaceWinner->object->Parent()->GetRect();
    RectTransform& list = _parentContent->Parent()->GetRect();
    float top = winner.Size().y - winner.AnchoredPosition().y + Gap;
    if (std::abs(list.TopInset() - top) > 0.5f) list.SetTopInset(top);
}

Routine ShowRaceTimes::SetGlobal(bool waitFrames) {
    ShowWinner();
    myPlayerObj = nullptr;
    for (auto& row : participantObjs) row->object->SetActive(false);
    for (size_t place = 1; place < thisRace->participants.size(); ++place) {
        ShowEntrant(place);
        if (waitFrames) co_await NextFrame{};
    }
    _parentContent->GetRect().SetAnchoredPosition({0, 0});
    _estimatedChange->SetActive(thisRace->MyRank() != -1 && !thisRace->isOnboarding);
    _estimatedRating->SetArrows(thisRace->EstimatedRankChanges());
    _instantiated = true;
    loadingObj->SetActive(false);
    if (!_waitToPopIn) co_return;
    co_await Seconds(0.1);
    PopInPlayers(0);
}

void ShowRaceTimes::ShowWinner() {
    bool isEmpty = thisRace->participants.empty();
    noParticipants_text->SetActive(isEmpty);
    currentRaceWinner->object->SetActive(!isEmpty);
    _currentWinnerReward->ClearFollowTransforms();
    if (isEmpty) return;
    Fill(*currentRaceWinner, 0);
    _currentWinnerReward->SetToToolbox(ToolboxOf(*thisRace->participants[0]));
    currentRaceWinner->SetParticipantReward(*_currentWinnerReward);
}

void ShowRaceTimes::ShowEntrant(size_t place) {
    if (participantObjs.size() < place)
        participantObjs.emplace_back(
            participantTemplate->Instantiate(globalTimes_content.Get()).Get<ShowRaceParticipant>());
    ShowRaceParticipant& row = *participantObjs[place - 1];
    row.object->SetActive(true);
    Fill(row, place);
    row.SetOut();
    int toolbox = ToolboxOf(*thisRace->participants[place]);
    if (toolbox >= 0 && size_t(toolbox) < _participantRewards.size())
        row.SetParticipantReward(*_participantRewards[size_t(toolbox)]);
    if (int(place) == thisRace->MyRank()) myPlayerObj = row.object;
}

void ShowRaceTimes::Fill(ShowRaceParticipant& row, size_t place) const {
    const ColorHandler& colors = *MVManagers::instance->colorHandler;
    row.SetParticipant(thisRace->participants[place], int(place) + 1, false);
    row.SetColor(int(place) == thisRace->MyRank() ? *colors.buttonColorBlue : *colors.buttonColorWhite);
}

void ShowRaceTimes::PopInPlayers(float extraWait) {
    _waitToPopIn = !_instantiated;
    if (_waitToPopIn || std::exchange(_hasPopedIn, true)) return;
    float delay = 0;
    for (size_t i = 0; i < participantObjs.size(); ++i) {
        delay = 0.1f * float(std::min(i, SlidingRows - 1)) + extraWait;
        participantObjs[i]->MoveInFrom(delay, ShowRaceParticipant::OutOfView);
    }
    MoveToPlayerPosition(delay + 0.3f);
}

void ShowRaceTimes::MoveToPlayerPosition(float wait) {
    Layout::Rebuild(*_parentContent);
    if (!myPlayerObj) return;
    float hidden = _parentContent->GetRect().Size().y - _parentContent->Parent()->GetRect().Size().y;
    float way = std::min(-250 - myPlayerObj->GetRect().AnchoredPosition().y, hidden);
    if (way > 0) Tweens::MoveAnchoredY(*_parentContent, way, 0.4f).Delay(wait).With(Ease::QuadOut).Unscaled();
}

void ShowRaceTimes::SetLocal() {
    for (Object* row : std::vector(localTimes_content->Children())) row->Destroy();
    localHeadline->SetActive(false);
    if (!MVRaceList::localTimes || thisRace->isOnboarding) return; // only its best time is kept
    auto& races = MVRaceList::localTimes->localTimes;
    auto race = std::ranges::find(races, thisRace->gsID(), &LocalTimes::LocalTime::raceID);
    if (race == races.end()) return;
    for (auto& [carID, raceTime] : race->raceTimes) {
        auto car = Car::GetCarFromID(carID);
        if (!car) continue; // scrapped
        localHeadline->SetActive(true);
        localCarTemplate->Instantiate(localTimes_content.Get())
            .Get<ShowRaceLocalCar>()
            ->SetToCar(car, raceTime);
    }
}
