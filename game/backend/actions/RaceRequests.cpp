#include "game/backend/actions/RaceRequests.h"
#include "engine/files/Guid.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/CarRequests.h"
#include "game/backend/actions/GhostRequests.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/Car.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVXPHandler.h"
#include "game/data/races/DivisionChange.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/MVRace.h"
#include <algorithm>

using Analysis = MVGameSparksAnalysis;
using Races = std::vector<Ptr<MVRace>>;

static constexpr size_t MostRacesShown = 5;

static Ptr<MVRace> ReadRace(const Json& data) {
    auto race = Records::FromJson<MVRace>(data);
    if (race) race->SetRaceData();
    return race;
}

static Races::const_iterator Find(const Races& races, const std::string& id) {
    return std::ranges::find(races, id, [](const Ptr<MVRace>& race) { return race->gsID(); });
}

static void Remove(Races& races, const std::string& id) {
    if (auto race = Find(races, id); race != races.end()) races.erase(race);
}

Races RaceRequests::PlayerRaceList() const {
    if (!MVOnboarding::shouldOnboardPlayer && MVOnboarding::onboardingRace_collected)
        return currentPlayerRaceList;
    MVOnboarding::CreateOnboardingRaces();
    Races shown = onboardingRaceList;
    for (auto& race : shown)
        if (!race->is_closed && backend.GetCurrentTime() > race->DT_raceEndTime)
            MVOnboarding::CloseOnboardingRace(race->gsID());
    for (auto& race : currentPlayerRaceList)
        if (shown.size() < MostRacesShown) shown.push_back(race);
    return shown;
}

Ptr<MVRace> RaceRequests::GetRace(const std::string& id) const {
    Races shown = PlayerRaceList();
    auto race = Find(shown, id);
    return race == shown.end() ? nullptr : *race;
}

void RaceRequests::RemoveRace(const std::string& id) {
    Remove(onboardingRaceList, id);
    Remove(currentPlayerRaceList, id);
}

void RaceRequests::CloseRace(const std::string& id) { Remove(onboardingRaceList, id); }

void RaceRequests::ForgetRaces() {
    currentPlayerRaceList.clear();
    onboardingRaceList.clear();
    collectedRace.clear();
    paidRace.clear();
}

void RaceRequests::Racelist_Get(Callback<> onComplete, Callback<> onError, bool retryOnTimeout) {
    BackendRequest request = BackendEvents::racelist_get();
    request.responseLimit = 10000;
    backend.Send({.request = std::move(request),
                  .operation = "LogEventRequest_racelist_get",
                  .onSuccess =
                      [=, this, paidBefore = paidRace](auto& answer) {
                          MVDebug::Log("LogEventRequest_racelist_get return", MVLogType::GS);
                          currentPlayerRaceList.clear();
                          for (const Json& item : answer.ScriptData()["data"].Items())
                              if (auto race = ReadRace(item);
                                  race && (race->gsID() != collectedRace || collectedRace == paidBefore))
                                  currentPlayerRaceList.push_back(race);
                          onComplete();
                          onRacesLoaded.Raise();
                      },
                  .onError = [=](auto&) { onError(); },
                  .kind = retryOnTimeout ? BackendCall::Sure : BackendCall::Plain});
}

void RaceRequests::StartCooldown(const std::string& carID) {
    if (auto car = Car::GetCarFromID(carID)) car->StartCooldown();
}

void RaceRequests::UpdateCar(const std::string& carID, const Json& data) {
    auto record = Records::FromJson<CarData>(data);
    auto car = Car::GetCarFromID(carID);
    if (record && car) car->carData = record;
}

void RaceRequests::RaceList_StartParticipate(const std::string& raceID, const std::string& carID) {
    auto onAnswer = [=, this](auto&...) { StartCooldown(carID); };
    backend.Send({.request = BackendEvents::racelist_start_participate(raceID, carID),
                  .operation = "StartParticipate",
                  .onThrottled = onAnswer,
                  .onSuccess = onAnswer,
                  .onError = onAnswer,
                  .errorLog = MVLogType::LOG});
}

void RaceRequests::RaceList_ParticipateInRace(const std::string& raceID, const RaceRun& run,
                                              Callback<> onUploadComplete, Callback<> onError) {
    backend.Send({.request = BackendEvents::racelist_participate_in_race(
                      raceID, run.carID, run.time, run.driftPercent, run.pressPercent, run.obstacleHits,
                      run.topSpeedReached),
                  .operation = "ParticipateInRace",
                  .onSuccess =
                      [=, this](auto& answer) {
                          OnRaceResult(raceID, run.carID, answer.ScriptData(), onUploadComplete);
                      },
                  .onError = [=](auto&) { onError(); },
                  .kind = BackendCall::Patient});
}

void RaceRequests::OnRaceResult(const std::string& raceID, const std::string& carID, const Json& data,
                                const Callback<>& onUploadComplete) {
    backend.ghosts->WantGhost("NORMAL", raceID, data["ghost_url"]);
    if (auto race = ReadRace(data["data"])) {
        for (auto& participant : race->participants)
            if (participant->player_id == backend.myPlayer->player_id) {
                Analysis::RaceParticipated(raceID, carID, participant->times_participated, race->special);
                break;
            }
        for (auto& known : currentPlayerRaceList)
            if (known->gsID() == race->gsID()) known = race;
    }
    MVXPHandler::AddTempXP(std::max(0, data["xp"].Int().value_or(0)), raceID);
    UpdateCar(carID, data["car"]);
    Racelist_Get(onUploadComplete, {}, true);
}

void RaceRequests::Racelist_CollectReward(const std::string& raceID,
                                          Callback<const Ptr<GenericReward>&> OnCollectReward,
                                          OnFailed onError) {
    auto onSuccess = [=, this](const BackendAnswer& answer) {
        paidRace = raceID;
        auto reward = Records::FromJson<GenericReward>(answer.ScriptData()["reward"]);
        ReadDivisionChange(answer.ScriptData()["score_differnce"]);
        OnCollectReward(reward);
        backend.cars->GetCarList(); // the trophies of cars came with the end of the race
        if (reward && reward->toolbox) Analysis::CreditPlayerToolbox(*reward->toolbox, "race");
        auto& stats = backend.myPlayerStats;
        auto& performance = backend.myPlayer->race_performance;
        Analysis::RaceCollectReward(performance ? performance->score_rank : 0, stats ? stats->races_total : 0,
                                    stats ? stats->races_won : 0, reward ? reward->toolboxId.value_or(0) : 0);
    };
    collectedRace = raceID;
    backend.Send({.request = BackendEvents::racelist_collect_reward(raceID),
                  .operation = "CollectReward",
                  .onSuccess = onSuccess,
                  .onError =
                      [=, this](auto& answer) {
                          collectedRace.clear();
                          onError(answer);
                      },
                  .kind = BackendCall::Wish});
}

// The race list plays the way from the old points to the new ones.
void RaceRequests::ReadDivisionChange(const Json& data) {
    auto difference = Records::FromJson<MVRace::PlayerScoreDiffernce>(data);
    auto& performance = backend.myPlayer->race_performance;
    if (!difference || difference->diff == 0 || !performance) return;
    int rank = performance->score_rank, newRank = difference->new_player_rank;
    float start = difference->start_points ? float(*difference->start_points) : performance->p_score;
    onDivisionChange.Raise({rank, newRank, start, float(difference->diff)});
    performance->p_score = start + float(difference->diff); // a new rank comes with the next player record
    int racesDriven = backend.myPlayerStats ? backend.myPlayerStats->races_total : 0;
    if (newRank == -1 || newRank == rank) return;
    if (newRank > rank)
        Analysis::RaceDivisionUp(newRank, racesDriven);
    else
        Analysis::RaceDivisionDown(newRank, racesDriven);
}

void RaceRequests::TestDrive_End(const std::string& trackKey, const std::string& unikey, double rounds,
                                 double driftPercent) {
    backend.Send({.request = BackendEvents::racelist_end_testdrive(trackKey, rounds, driftPercent, unikey),
                  .operation = "EndTestDrive"});
}

void RaceRequests::QuickRace_Get(const std::string& carID, const Guid& requestGuid,
                                 Callback<const Ptr<MVRace>&, const std::string&, const Guid&> onGetQuickRace,
                                 Callback<QuickRaceError> onQuickRaceError) {
    backend.Send({.request = BackendEvents::quickrace_get(carID),
                  .operation = "QuickRaceGet",
                  .onSuccess =
                      [=](auto& answer) {
                          auto race = ReadRace(answer.ScriptData()["quickrace"]);
                          if (!race) {
                              onQuickRaceError(QuickRaceError::UNKNOWN);
                              return;
                          }
                          race->skipShowTimes = true;
                          onGetQuickRace(race, carID, requestGuid);
                      },
                  .onError =
                      [=](auto& answer) {
                          const Json& errors = answer.Errors();
                          onQuickRaceError(errors.Has("QuickRaceNoMatch")    ? QuickRaceError::NOMATCH
                                           : errors.Has("QuickRaceDisabled") ? QuickRaceError::DISABLED
                                           : answer.IsUnsent()               ? QuickRaceError::UNSENT
                                                                             : QuickRaceError::UNKNOWN);
                      },
                  .kind = BackendCall::Question});
}

void RaceRequests::QuickRace_StartParticipate(const std::string& carID, const MVRace& race) {
    backend.Send({.request = BackendEvents::quickrace_start_participate(carID, race.gsID()),
                  .operation = "QuickRaceStartParticipate",
                  .onSuccess = [=, this](auto&) { StartCooldown(carID); }});
}

void RaceRequests::QuickRace_Participate(const MVRace& race, const RaceRun& run,
                                         Callback<const GenericReward&> onParticipateDone,
                                         Callback<> onParticipateError) {
    auto onSuccess = [=, this, raceID = race.gsID(), carID = run.carID](const BackendAnswer& answer) {
        const Json& data = answer.ScriptData();
        if (auto counts = Records::FromJson<QuickRaceData>(data["quickracedata"]))
            backend.myPlayer->quickrace = *counts;
        StartCooldown(carID);
        Analysis::QuickRaceParticipated(raceID, carID, backend.myPlayer->quickrace.dailyQuickRaces);
        backend.ghosts->WantGhost("QUICK", raceID, data["ghost_url"]);
        UpdateCar(carID, data["car"]);
        auto reward = Records::FromJson<GenericReward>(data["reward"]);
        onParticipateDone(reward ? *reward : GenericReward());
    };
    backend.Send({.request = BackendEvents::quickrace_participate(run.carID, race.gsID(), run.time,
                                                                  run.pressPercent, run.driftPercent,
                                                                  run.obstacleHits, run.topSpeedReached),
                  .operation = "QuickRace_Participate",
                  .onSuccess = onSuccess,
                  .onError = [=](auto&) { onParticipateError(); },
                  .kind = BackendCall::Patient});
}
