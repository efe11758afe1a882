#include "game/backend/RaceRequests.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/race_org/MVRace.h"
#include "game/race_org/MVRaceList.h"
#include "game/shell/MVLobby.h"
#include "game/shell/MVSceneloader.h"
#include <climits>

static Ptr<MVRace> ReadRace(const Json& data) {
    auto race = Records::FromJson<MVRace>(data);
    if (race) race->SetRaceData();
    return race;
}

void RaceRequests::Racelist_Get(Callback<> onComplete, Callback<> onError, bool retryOnTimeout) {
    BackendRequest request = BackendEvents::racelist_get();
    request.responseLimit = 10000;
    backend.Send({.request = std::move(request),
                  .operation = "LogEventRequest_racelist_get",
                  .onSuccess =
                      [=, this](auto& answer) {
                          MVDebug::Log("LogEventRequest_racelist_get return", MVLogType::GS);
                          currentPlayerRaceList.clear();
                          for (const Json& item : answer.ScriptData()["data"].Items())
                              if (auto race = ReadRace(item)) currentPlayerRaceList.push_back(race);
                          onComplete();
                          MVRaceList::MatchLocalTimes();
                          if (MVLobby::instance) MVLobby::instance->SetButtonHighlights();
                      },
                  .onError = [=](auto&) { onError(); },
                  .timeOutTries = retryOnTimeout ? INT_MAX : 0});
}

void RaceRequests::LoadRaceNow(const std::string& raceId) {
    MVRaceList::showRaceIDOnEnable = raceId;
    MVSceneloader::instance->ForceLoadScene(SCENES::MVRaces);
}
