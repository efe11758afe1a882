#include "game/race/RaceStart.h"
#include "game/race/DizivUzerController.h"
#include "game/race/SpecialRaceBase.h"
#include "game/race/track/DizivUzerTrack.h"

void RaceStart::ChooseGhost() { race.EnableTouchToAccelerate(); }

Routine RaceStart::HandleCountDown() {
    for (int number : {3, 2, 1}) {
        race.onCountDown.Raise(number);
        co_await Seconds(DizivUzerController::RaceTimeScale);
    }
    race.onCountDown.Raise(0);
    race.StartRace();
}

Routine RaceStart::WaitForLevel() {
    co_await Until{[this] { return bool(race.currentLevelObj); }};
    if (auto& special = race.currentLevelObj->currentExtraRace) special->OnStartCountDown();
}
