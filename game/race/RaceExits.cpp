#include "game/race/RaceExits.h"
#include "engine/core/time/Clock.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/Car.h"
#include "game/data/races/MVRace.h"
#include "game/data/races/ScriptedRaces.h"
#include "game/garage/list/MVCarlist.h"
#include "game/race/DizivUzerController.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/race_org/quick/MVQuickRace.h"
#include "game/race_org/screen/ShowRaceScreen.h"
#include "game/ui/loading/MVSceneloader.h"

using RaceType = DizivUzerController::RaceType;

static std::string RaceID() {
    auto& race = DizivUzerController::currentRace;
    return race ? race->gsID() : "";
}

void RaceExits::Leave() {
    Clock::SetTimeScale(DizivUzerController::RaceTimeScale);
    if (DizivUzerController::currentRaceType == RaceType::QUICK) {
        MVSceneloader::instance->LoadScene(SCENES::MVLobby);
    } else {
        MVRaceList::showRaceIDOnEnable = RaceID();
        MVSceneloader::instance->LoadScene(SCENES::MVRaces);
    }
    DizivUzerController::ResetDizivuzerTracks();
}

void RaceExits::Continue() {
    MVSceneloader& loader = *MVSceneloader::instance;
    std::string id = RaceID();
    if (id == ScriptedRaces::FirstId) {
        loader.ForceLoadSceneDisableBack(SCENES::MVRaces);
        MVManagers::Backend().playerLoad->UpdatePlayerDetails();
    } else if (id == ScriptedRaces::SecondId) {
        loader.ForceLoadScene(SCENES::MVRaces);
    } else {
        bool isQuick = DizivUzerController::currentRaceType == RaceType::QUICK;
        MVRaceList::showRaceIDOnEnable = isQuick ? "" : id;
        loader.LoadScene(isQuick ? SCENES::MVLobby : SCENES::MVRaces);
    }
    DizivUzerController::ResetDizivuzerTracks();
}

void RaceExits::ResultRefused() {
    MVSceneloader& loader = *MVSceneloader::instance;
    if (loader.IsLoading()) return;
    bool isQuick = DizivUzerController::currentRaceType == RaceType::QUICK;
    loader.LoadScene(isQuick ? SCENES::MVLobby : SCENES::MVRaces);
    if (isQuick) MVQuickRace::ShowQuickRaceError(QuickRaceError::UNKNOWN);
    // A message on the screen keeps the player with the results.
    if (loader.IsLoading()) DizivUzerController::ResetDizivuzerTracks();
}

void RaceExits::GoToUpgrade() {
    auto& car = DizivUzerController::currentCar;
    MVCarlist::showUpgradeCar = car ? car->carData->gsID() : "";
    if (DizivUzerController::currentRaceType == RaceType::NORMAL) {
        MVCarlist::returnToRace = RaceID();
        MVRaceList::showRaceScreenOnEnable = int(ShowRaceScreen::RaceScreen::TIMES);
    }
    MVSceneloader::instance->LoadScene(SCENES::MVCarList);
    DizivUzerController::ResetDizivuzerTracks();
}

void RaceExits::EndTestDrive() {
    auto& car = DizivUzerController::currentCar;
    MVCarlist::showCar = car ? car->carData->gsID() : "";
    MVCarlist::returnToRace = DizivUzerController::raceAfterTestDrive;
    if (!MVCarlist::returnToRace.empty())
        MVRaceList::showRaceScreenOnEnable = int(ShowRaceScreen::RaceScreen::CARLIST);
    MVSceneloader::instance->LoadScene(SCENES::MVCarList);
    DizivUzerController::ResetDizivuzerTracks();
}
