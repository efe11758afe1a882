/*
 * Lists the ghost and the player after a race, slides their rows in and then tells who was faster.
 * SetToRace has to come first, because it builds the rows from participantList; MoveAround reads
 * the same list by position, entry 0 as the ghost and entry 1 as the player. A faster player
 * starts the routine that exchanges the two rows, while a delayed call fills in the headline, the
 * gap and the crown. The exchange reorders neither timeObjs nor participantList.
 */
#include "game/race/hud/ShowRaceFinish.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/text/Text.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/ScriptedRaces.h"
#include "game/race/DizivUzerController.h"
#include "game/race_org/times/ShowRaceParticipant.h"
#include <algorithm>

REGISTER_COMPONENT(ShowRaceFinish);

void ShowRaceFinish::SetToRace() {
    if (!MVManagers::instance) return; // the scene is run alone
    SetParticipants();
    AdvanceOnboarding();
}

void ShowRaceFinish::SetParticipants() {
    // Rows of an earlier call go first, so calling this again replaces the list instead of adding
    // to it.
    for (auto& row : timeObjs) row->object->Destroy();
    timeObjs.clear();
    auto& colors = *MVManagers::instance->colorHandler;
    for (auto& entrant : participantList) {
        int index = int(timeObjs.size());
        auto* row = participantTemplate->Instantiate(participantObj.Get()).Get<ShowRaceParticipant>();
        timeObjs.emplace_back(row);
        auto& color = entrant->isMe ? colors.buttonColorBlue : colors.buttonColorWhite;
        row->SetParticipant(entrant, index + 1, false);
        row->SetColor(*color);
        row->SetRankColor(*color);
        row->DisableRank();
        row->ClearRank();
        // The first row comes from the left at once, the second from the right 0.2 later.
        row->MoveInFrom(0.2f * float(index), index == 0 ? -700 : 700);
    }
}

void ShowRaceFinish::AdvanceOnboarding() {
    // The later one first, so that one step is taken at most.
    MVOnboarding::AdvanceTheOnboarding(MVOnboarding::OnboardingState::SECONDRACE);
    MVOnboarding::AdvanceTheOnboarding(MVOnboarding::OnboardingState::FIRSTRACE);
    auto& race = DizivUzerController::currentRace;
    if (race && race->gsID() == ScriptedRaces::FirstId) MVManagers::Backend().races->RemoveRace(race->gsID());
}

void ShowRaceFinish::MoveAround() {
    // A lone player, or a scene run without managers, has fewer than two rows and gets no verdict.
    if (timeObjs.size() < 2) return;
    float ghostTime = participantList[0]->GetRaceTime(), ownTime = participantList[1]->GetRaceTime();
    if (ownTime < ghostTime) Start(SwapIE());
    Tweens::Call(this, 1, [=, this] { ShowVerdict(ghostTime, ownTime); });
}

static bool IsOwn(const MVRace::Participant& entrant) {
    return entrant.GetPlayerID() == MVManagers::Backend().GetMyPlayerGSID();
}

// The ghost is one entrant of many, and seldom the best. Who led before has nothing left to win.
bool ShowRaceFinish::IsFirst(float ownTime) const {
    auto& race = DizivUzerController::currentRace;
    if (!race || IsOwn(*participantList[0])) return false;
    // A tie is not a win: with an own time of 30.0, another entrant's 30.0 already makes this
    // false. The player's own earlier entries and disqualified entrants do not count.
    return std::ranges::none_of(race->participants, [&](auto& entrant) {
        return !IsOwn(*entrant) && !entrant->disqualified && entrant->GetRaceTime() <= ownTime;
    });
}

// Times are rounded to thousandths and then cut to hundredths, so a float just under 12.29 still
// counts as 1229. Times of 12.349 and 12.350 become 1234 and 1235, a gap of 0.01.
void ShowRaceFinish::ShowVerdict(float ghostTime, float ownTime) {
    // The difference of the times as the rows show them.
    auto hundredths = [](float time) { return std::llround(double(time) * 1000) / 10; };
    double gap = double(std::abs(hundredths(ghostTime) - hundredths(ownTime))) / 100;
    bool isAhead = ownTime < ghostTime, hasWon = isAhead && IsFirst(ownTime);
    gapText->SetText(FillText(Localized(isAhead ? "seconds_ahead" : "seconds_behind"), gap));
    // The player can be ahead by less than the rows show, as with 12.341 against 12.345; the gap
    // is then hidden, but the player still counts as faster.
    gapObj->SetActive(gap > 0);
    wonObj->SetActive(hasWon);
    crownObj->SetActive(hasWon);
    finishedObj->SetActive(!hasWon);
    if (!isAhead) return;
    const MVRace::Participant& ghost = *participantList[0];
    aheadText->SetText(IsOwn(ghost)
                           ? Localized("new_best_time")
                           : FillText(Localized("ahead_of"), ShowRaceParticipant::NameOfEntrant(ghost)));
}

Routine ShowRaceFinish::SwapIE() {
    co_await Seconds(1);
    Ref<LayoutGroup> layout = participantObj->Get<LayoutGroup>();
    // An active layout would put the rows back in their places while they move.
    layout->SetEnabled(false);
    Object &first = *timeObjs[0]->object, &second = *timeObjs[1]->object;
    Vec3 upper = first.transform.Position(), lower = second.transform.Position();
    Tweens::Move(first, lower, 0.7f).With(Ease::QuadOut);
    Tweens::Move(second, upper, 0.7f).With(Ease::QuadOut);
    // Slightly longer than the 0.7 of the moves, so both rows have arrived before the layout takes
    // over again.
    co_await Seconds(0.71);
    // The layout goes by the order of the children, so the player's row must become the first
    // child before it is switched on.
    timeObjs[1]->object->MakeFirst();
    layout->SetEnabled(true);
}
