#include "game/race_org/screen/RaceEntry.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/races/MVRace.h"
#include "game/race/DizivUzerController.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/race_org/list/RaceTokenButton.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"

REGISTER_COMPONENT(RaceEntry);

void RaceEntry::SetRace(const Ptr<MVRace>& race) { currentRace = race; }

void RaceEntry::OnDisabled() {
    cooldownRemoval.Drop();
    canPressAgain = true;
}

void RaceEntry::OnSelectCar(const std::string& selectedCarID) {
    if (!canPressAgain) return;
    currentCarID = selectedCarID;
    OnSelectCarProceed();
}

void RaceEntry::OnSelectCarProceed() {
    TooltipsHandler::HideTooltips();
    Ptr<Car> car = Car::GetCarFromID(currentCarID);
    if (!car) return;
    if (!car->IsOnCooldown())
        StartWith(currentCarID);
    else if (MVManagers::Backend().IsConnectedOrTell() && FindOpenRace(*currentRace))
        Car::AskRemoveCooldown(car, false,
                               {.yes = WhileAlive(this, [this] { RemoveCooldown(false); }),
                                .ad = WhileAlive(this, [this] { RemoveCooldown(true); })});
}

void RaceEntry::RemoveCooldown(bool byVideo) {
    Ptr<Car> car = Car::GetCarFromID(currentCarID);
    if (!car || !FindOpenRace(*currentRace)) return;
    canPressAgain = byVideo;
    raceTokens->inCommercial |= byVideo;
    Car::RemoveCooldown(car, byVideo, cooldownRemoval.Only(this, [this](bool isRemoved) {
        canPressAgain = !isRemoved;
        if (isRemoved) RunWithCooldownedCar();
    }));
}

void RaceEntry::RunWithCooldownedCar() { Start(RunWithCooldownedCarIE()); }

Routine RaceEntry::RunWithCooldownedCarIE() {
    co_await Until{[] { return !MVMessage::IsShowingMessage(); }};
    canPressAgain = true;
    OnSelectCarProceed();
}

// A run in a race that has ended meanwhile would be driven, and paid for, in vain.
Ptr<MVRace> RaceEntry::FindOpenRace(const MVRace& asked) {
    MVGameSparksHandler& backend = MVManagers::Backend();
    Ptr<MVRace> race = backend.races->GetRace(asked.gsID());
    DateTime now = backend.GetCurrentTime();
    bool hasResult = !race || race->is_closed;
    if (!hasResult && race->DT_raceEndTime >= now) return race;
    // An old list may not know of the result.
    if (!hasResult && race->DT_raceEndTime + TimeSpan::FromMinutes(10) > now)
        RaceTokenButton::ShowRaceClosing();
    else
        RaceTokenButton::ShowRaceOver(asked);
    return nullptr;
}

bool RaceEntry::StartWith(const std::string& carID) {
    MVGameSparksHandler& backend = MVManagers::Backend();
    if (!backend.IsConnectedOrTell()) return false;
    Ptr<Car> car = Car::GetCarFromID(carID);
    Ptr<MVRace> race = FindOpenRace(*currentRace);
    if (!race || !car || MVSceneloader::instance->IsLoading()) return false;
    MVManagers::instance->mvCarhandler->currentCar = car;
    DizivUzerController::HandOver(race, car);
    if (!race->isOnboarding) backend.races->RaceList_StartParticipate(race->gsID(), carID);
    MVSceneloader::instance->LoadSceneDisableBack(SCENES::DizivUzer);
    MVSoundManager::Play(&MVSoundManager::ss_DriveCar);
    canPressAgain = false;
    return true;
}
