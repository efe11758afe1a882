#include "game/race_org/screen/ShowRaceOverr.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/assets/Template.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/layout/SizeFitter.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/sound/SoundSource.h"
#include "game/data/GenericReward.h"
#include "game/data/races/MVRace.h"
#include "game/race_org/times/ShowRaceParticipant.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"
#include "game/ui/resources/ToolboxCredit.h"
#include <algorithm>

REGISTER_COMPONENT(ShowRaceOverr);

static constexpr double RewardWait = 8; // real seconds

void ShowRaceOverr::ShowRaceOver(const Ptr<MVRace>& race) {
    StopAll();
    isRewardAwaited = true;
    currentRace = race;
    playerReward = nullptr;
    endSpot = race->MyRank();
    for (auto& label : raceNames_texts) label->SetText(race->GetRaceName());
    date_text->SetText(MVTimeHandler::FormatEpocTime(race->DT_raceEndTime.ToEpoch()));
    backButtonObj->SetActive(false);
    scrollRect->SetEnabled(false);
    CreateRows();
    Start(ShowRaceOverIE());
}

// The layout tells where the rows will end up, and then leaves them to the climb.
void ShowRaceOverr::CreateRows() {
    participantParent->DestroyChildren();
    gameDoneRaceParticipants.clear();
    for (auto& entrant : currentRace->participants) {
        auto& row = *raceParticipantTemplate->Instantiate(participantParent.Get()).Get<ShowRaceParticipant>();
        bool isPlayer = int(gameDoneRaceParticipants.size()) == endSpot;
        gameDoneRaceParticipants.emplace_back(&row);
        row.SetParticipant(entrant, int(gameDoneRaceParticipants.size()), true);
        row.EnableBackground();
        row.ShowTime(isPlayer);
        row.SetPressable(false);
        if (isPlayer) row.IsMe();
    }
    SetLaidOut(true);
    Layout::Rebuild(*participantParent);
    SetLaidOut(false);
    finalHeights.clear();
    for (auto& row : gameDoneRaceParticipants)
        finalHeights.push_back(row->object->GetRect().AnchoredPosition().y);
    participantParent->GetRect().SetAnchoredY(0);
    if (endSpot < 0) return;
    int lastMan = int(finalHeights.size()) - 1;
    for (int row = endSpot; row <= lastMan; ++row)
        gameDoneRaceParticipants[size_t(row)]->object->GetRect().SetAnchoredY(HeightOf(row, lastMan));
    NumberRows(endSpot, lastMan);
    gameDoneRaceParticipants[size_t(endSpot)]->object->MakeLast(); // it passes over the others
}

void ShowRaceOverr::SetLaidOut(bool set) {
    participantParent->Get<LayoutGroup>()->SetEnabled(set);
    participantParent->Get<SizeFitter>()->SetEnabled(set);
}

Routine ShowRaceOverr::ShowRaceOverIE() {
    RoutineHandle counterMove = Start(CounterMoveGraphics());
    co_await Seconds(0.6);
    co_await MovePlayerUp();
    co_await Seconds(0.2);
    co_await RevealTimesIE();
    co_await Seconds(0.5);
    Stop(counterMove);
    scrollRect->SetEnabled(true);
    co_await Seconds(0.2);
    co_await WaitForRewardIE();

    for (auto& row : gameDoneRaceParticipants) row->SetPressable(true);
    if (endSpot >= 0) gameDoneRaceParticipants[size_t(endSpot)]->object->SetSiblingIndex(endSpot);
    SetLaidOut(true);
    backButtonObj->SetActive(true);
}

// Of half a step: the last places are taken slowly.
static float StepTime(int placesLeft, float before) {
    if (placesLeft == 0 || placesLeft > 6) return before;
    return placesLeft == 1 ? 0.2f : placesLeft <= 3 ? 0.15f : 0.1f;
}

Routine ShowRaceOverr::MovePlayerUp() {
    int lastMan = int(finalHeights.size()) - 1, goal = std::max(endSpot, 0), before = lastMan;
    float movementTime = std::clamp(5.0f / float(std::max(lastMan, 1)), 0.01f, 0.1f);
    RoutineHandle checkForSkip = Start(CheckForSkip());
    for (int place = lastMan; place >= goal; before = place--) {
        movementTime = StepTime(place - goal, movementTime);
        bool skips = place - goal > 2 && std::exchange(pressedSkip, false);
        if (skips) place = goal + 2;
        MoveRows(before, place, 2 * movementTime);
        ss_MoveUp->PlaySound();
        co_await Seconds(movementTime);
        NumberRows(before, place);
        co_await Seconds(movementTime + (skips ? 0.1f : 0));
        for (int row = place; row <= before; ++row) gameDoneRaceParticipants[size_t(row)]->ShowTime(true);
    }
    Stop(checkForSkip);
}

int ShowRaceOverr::PlaceOf(int row, int playerPlace) const {
    if (row == endSpot) return playerPlace;
    return row > endSpot && row <= playerPlace ? row - 1 : row;
}

// The player's row is higher than the others, so the rows change places by their edges.
float ShowRaceOverr::HeightOf(int row, int playerPlace) const {
    float finalHeight = finalHeights[size_t(row)];
    if (playerPlace == endSpot || row < endSpot || row > playerPlace) return finalHeight;
    auto size = [&](int index) {
        return gameDoneRaceParticipants[size_t(index)]->object->GetRect().Size().y;
    };
    float step = finalHeights[size_t(endSpot)] - finalHeights[size_t(endSpot) + 1];
    float halfExtra = (size(endSpot) - size(endSpot + 1)) / 2;
    return row == endSpot ? finalHeight - float(playerPlace - endSpot) * (step - halfExtra)
                          : finalHeight + step + halfExtra;
}

// Only the player's row and those that it passes are touched, however many there are.
void ShowRaceOverr::MoveRows(int from, int to, float seconds) {
    if (endSpot < 0) return;
    auto move = [&](int row) {
        Object& shown = *gameDoneRaceParticipants[size_t(row)]->object;
        Tweens::Cancel(shown);
        Tweens::MoveAnchoredY(shown, HeightOf(row, to), seconds);
    };
    move(endSpot);
    for (int row = to + 1; row <= from; ++row) move(row);
}

void ShowRaceOverr::NumberRows(int from, int to) {
    if (endSpot < 0) return;
    gameDoneRaceParticipants[size_t(endSpot)]->SetRank(to + 1, true);
    for (int row = std::min(from, to) + 1; row <= std::max(from, to); ++row)
        gameDoneRaceParticipants[size_t(row)]->SetRank(PlaceOf(row, to) + 1, true);
}

Routine ShowRaceOverr::RevealTimesIE() {
    constexpr int SlowReveals = 9; // the others are out of view
    for (int row = endSpot; row >= 0; --row) {
        gameDoneRaceParticipants[size_t(row)]->ShowTime(true);
        if (endSpot - row < SlowReveals) co_await Seconds(0.01);
    }
}

Routine ShowRaceOverr::WaitForRewardIE() {
    co_await Until{[this, end = Clock::RealSeconds() + RewardWait] {
        return playerReward || Clock::RealSeconds() > end;
    }};
    isRewardAwaited = false;
    MVGameSparksHandler& backend = MVManagers::Backend();
    if (!playerReward && !backend.IsOnlineAndConnected()) backend.ShowCurrentlyNotConnectedMessage();
    if (OpenReward(playerReward, rewardCredit)) co_await Seconds(1);
}

void ShowRaceOverr::SetRaceReward(const Ptr<GenericReward>& reward) {
    playerReward = reward;
    rewardCredit = Make<ToolboxCredit>();
}

bool ShowRaceOverr::OpenReward(const Ptr<GenericReward>& reward, const Ptr<ToolboxCredit>& credit) {
    if (!reward || !reward->toolbox || reward->toolbox->IsEmpty()) return false;
    MVMessage::instance->ShowToolbox(reward->toolbox, {}, false, credit);
    return true;
}

// Keeps the player's row in the middle of the view, as far as the list reaches.
Routine ShowRaceOverr::CounterMoveGraphics() {
    if (endSpot < 0) co_return;
    RectTransform& content = participantParent->GetRect();
    const RectTransform& row = gameDoneRaceParticipants[size_t(endSpot)]->object->GetRect();
    for (float share = 1;; share = Clamp01(Clock::FrameTime() * 4)) {
        float view = scrollRect->object->GetRect().Size().y;
        float target =
            std::max(0.0f, std::min(-row.AnchoredPosition().y - view / 2, content.Size().y - view));
        // A fast climb must not leave the view behind.
        float eased = Lerp(content.AnchoredPosition().y, target, share);
        content.SetAnchoredY(std::min(eased, target + view / 3));
        scrollRect->FadeEdges();
        co_await NextFrame{};
    }
}

Routine ShowRaceOverr::CheckForSkip() {
    pressedSkip = false;
    co_await NextFrame{};
    co_await Until{[] { return !Input::Touches().empty(); }};
    pressedSkip = true;
}

void ShowRaceOverr::OnDisabled() {
    if (MVManagers::IsQuitting || !MVResources::instance) return;
    // A prize that was paid is shown, wherever the player has been led meanwhile.
    if (std::exchange(isRewardAwaited, false)) OpenReward(playerReward, rewardCredit);
    MVResources::instance->SkipCountUp();
    participantParent->DestroyChildren();
    gameDoneRaceParticipants.clear();
}
