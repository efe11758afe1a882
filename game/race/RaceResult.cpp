#include "game/race/RaceResult.h"
#include "engine/core/Log.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/files/Json.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GenericReward.h"
#include "game/data/cars/Car.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/ScriptedRaces.h"
#include "game/race/DizivUzerController.h"
#include "game/race/RaceExits.h"
#include "game/race/ghost/DizivUzerReplay.h"
#include "game/race/hud/DizivUzerUI.h"
#include "game/race/hud/ShowRaceFinish.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/race_org/quick/MVQuickRace.h"
#include "game/race_org/times/ShowRaceParticipant.h"
#include "game/ui/MVMessage.h"

using RaceType = DizivUzerController::RaceType;

static constexpr float ShortestTestDrive = 0.1f; // laps

static std::string CurrentCarID() {
    auto& car = DizivUzerController::currentCar;
    return car ? car->carData->gsID() : "";
}

void RaceResult::ShowBest(const std::string& name, float time) {
    race.dizivUzerUI->SetCurrentWinnerPlayerName(name);
    race.dizivUzerUI->SetCurrentWinnerTime(MVTimeHandler::FormatTime(double(time)));
}

void RaceResult::SetBestTimesFromRace() {
    auto& entrants = race.currentRace->participants;
    if (entrants.empty()) {
        race.dizivUzerUI->SetCurrentWinnerPlayerName("");
        race.dizivUzerUI->SetCurrentWinnerTime("");
        return;
    }
    raceBestTime = entrants[0]->GetRaceTime();
    ShowBest(ShowRaceParticipant::NameOfEntrant(*entrants[0]), raceBestTime);
}

std::string RaceResult::ObstacleHits() const {
    Json hits = Json::MakeList();
    for (auto& [type, amount] : race.obstacleHits)
        hits.Add({{"obstacleType", NameOf(type)}, {"amount", amount}});
    return hits.ToText();
}

static void TellNotCounted(const MVRace& race) {
    bool isOver = race.DT_raceEndTime < MVManagers::Backend().GetCurrentTime();
    MVMessage::ShowMessage(Localized("time_not_counted"),
                           Localized(isOver ? "time_too_late" : "time_not_sent"))
        .AddOk()
        .SetMessageIcon(MessageIcons::RACE_CLOSED)
        .EnqeueMVMessageInstance();
}

void RaceResult::ParticipateInRaceGameSparks(float endTime, float driftPercent, float pressPercent) {
    if (!MVManagers::instance) return; // the scene is run alone
    MVRace& entered = *race.currentRace;
    if (auto player = MVManagers::MyPlayer(); player && endTime < raceBestTime)
        ShowBest(player->PlayerDisplayName(), endTime);
    if (race.currentRaceType == RaceType::NORMAL)
        MVRaceList::AddLocalTime(entered.gsID(), CurrentCarID(), endTime);
    if (entered.isOnboarding) return ParticipateInOnboardingRace(entered, endTime);

    MVQuickRace::ForgetUnfinishedRace();
    SendRun(entered, {CurrentCarID(), double(endTime), double(driftPercent), double(pressPercent),
                      ObstacleHits(), race.topSpeedReached});
    if (auto car = Car::GetCarFromID(CurrentCarID()))
        car->StartCooldown(); // until the backend has sent its record
}

// Answers are nothing to who has left the race meanwhile, or is on the way out.
static auto IsStillIn(DizivUzerController& race) {
    return [scene = Ref(&race)] { return scene && DizivUzerController::currentRace; };
}

void RaceResult::SendRun(const MVRace& entered, const RaceRun& run) {
    auto onError = [this, isHere = IsStillIn(race)] {
        MVManagers::Backend().playerLoad->UpdatePlayerDetails(); // the run's part may have been counted
        if (isHere()) ParticipateCallBackError();
    };
    if (race.currentRaceType == RaceType::QUICK)
        SendQuickRun(entered, run, onError);
    else
        SendListedRun(entered, run, onError);
}

void RaceResult::SendQuickRun(const MVRace& entered, const RaceRun& run,
                              const std::function<void()>& onError) {
    auto onReward = [this, isHere = IsStillIn(race)](const GenericReward& reward) {
        if (isHere()) return race.dizivUzerUI->SetQuickRaceReward(reward);
        MVManagers::Backend().playerLoad->UpdatePlayerDetails(); // the prize is paid all the same
    };
    MVManagers::Backend().races->QuickRace_Participate(entered, run, onReward, onError);
}

void RaceResult::SendListedRun(const MVRace& entered, const RaceRun& run,
                               const std::function<void()>& onError) {
    auto isHere = IsStillIn(race);
    auto isSending = std::make_shared<bool>(true);
    auto onSent = [=, this] {
        *isSending = false;
        if (isHere()) ParticipateInRaceCallBack();
    };
    auto onFailed = [=, sent = race.currentRace] {
        *isSending = false;
        onError();
        if (!isHere()) TellNotCounted(*sent); // the results would have told it
    };
    MVManagers::Backend().races->RaceList_ParticipateInRace(entered.gsID(), run, onSent, onFailed);

    // Without a connection the run waits, but not those who want to see the others' times.
    constexpr int Patience = 8000;
    auto showTimes = [=, this] {
        if (*isSending && isHere() && !MVManagers::Backend().IsOnlineAndConnected())
            race.dizivUzerUI->ShowTimesMeanwhile(race.currentRace);
    };
    MainQueue::After(Patience, showTimes, &race);
}

void RaceResult::ParticipateInOnboardingRace(MVRace& entered, float endTime) {
    bool addCooldown = entered.gsID() != ScriptedRaces::FirstId;
    if (entered.gsID() == ScriptedRaces::SecondId) {
        float storedTime = MVOnboarding::PlayerOnboardingTime();
        addCooldown = storedTime != 0;
        bool isFirstRun =
            storedTime == 0 || MVOnboarding::GetCurrentState() == MVOnboarding::OnboardingState::SECONDRACE;
        if (isFirstRun) {
            MVOnboarding::SetOnboardingCloseTime();
            entered.DT_raceEndTime = *MVOnboarding::OnboardingCloseTime();
        }
        if (isFirstRun || endTime < storedTime) MVOnboarding::SetPlayerOnboardingTime(endTime);
    }
    MVManagers::Backend().onboarding->ParticipateInOnboardingRace(CurrentCarID(), addCooldown);
    entered.AddSinglePlayerParticipant(endTime, race.currentCar);
    race.dizivUzerUI->SetRaceTimes(race.currentRace, true);
}

void RaceResult::ParticipateInRaceCallBack() {
    // The list has a newer record than the one that was handed over, unless the race has dropped out of it.
    Ptr<MVRace> listed = MVManagers::Backend().races->GetRace(race.currentRace->gsID());
    race.dizivUzerUI->SetRaceTimes(listed ? listed : race.currentRace, true);
}

void RaceResult::ParticipateCallBackError() {
    race.dizivUzerUI->SetRaceTimes(race.currentRace, false);
    MVGameSparksHandler& backend = MVManagers::Backend();
    if (backend.IsOnlineAndConnected())
        RaceExits::ResultRefused();
    else
        backend.ShowCurrentlyNotConnectedMessage();
}

void RaceResult::ListEntrants(float endTime) {
    auto& list = race.dizivUzerUI->showRaceFinish->participantList;
    list.clear();
    if (auto& ghost = race.raceReplay->ghostParticipant) list.push_back(ghost);
    list.push_back(MVRace::CreatePlayerParticipant(race.currentCar, endTime));
}

void RaceResult::OnEndTestDriveLevel() {
    float rounds = race.laps.GetTotalRounds();
    Log::Plain("OnEndTestDrive " + std::to_string(rounds));
    if (!MVManagers::instance || !MVManagers::Backend().IsOnlineAndConnected() || rounds <= ShortestTestDrive)
        return;
    Log::Plain("Sending " + std::to_string(rounds));
    float time = race.GetRaceTime();
    float driftPercent = time > 0 ? Clamp01(race.GetRaceDriftTime() / time) : 0;
    auto& car = race.currentCar;
    MVManagers::Backend().races->TestDrive_End(race.currentTrackKey, car ? car->carData->UniqueCarKey : "",
                                               double(rounds), double(driftPercent));
}
