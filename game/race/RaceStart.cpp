#include "game/race/RaceStart.h"
#include "engine/core/time/Clock.h"
#include "engine/ui/input/Input.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/SoundSource.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/races/ScriptedRaces.h"
#include "game/race/DizivUzerController.h"
#include "game/race/SpecialRaceBase.h"
#include "game/race/ghost/DizivUzerReplay.h"
#include "game/race/ghost/GhostChoice.h"
#include "game/race/hud/DizivUzerUI.h"
#include "game/track/DizivUzerTrack.h"
#include "game/ui/motion/ScrewedLinesAnimated.h"
#include <algorithm>

// --- The ghost

void RaceStart::ChooseGhost() {
    const MVRace& entered = *race.currentRace;
    if (entered.gsID() == ScriptedRaces::FirstId || entered.gsID() == ScriptedRaces::SecondId)
        return ChooseScriptedGhost();
    GhostChoice choice;
    if (auto player = MVManagers::MyPlayer()) {
        choice.playerID = player->player_id;
        choice.isConnectedToFacebook = player->IsConnectedToFacebook();
    }
    if (auto settings = MVManagers::instance ? MVManagers::Settings() : nullptr)
        choice.pressPercentThreshold = settings->race.press_percent_ghost_threshold;
    auto ghost = choice.Choose(entered);
    if (!ghost) return race.EnableTouchToAccelerate();

    Ptr<Car> car = TakeAsOpponent(ghost);
    if (ghost->fake)
        return race.raceReplay->GetGhostFromFile("genericGhosts/" + DizivUzerReplay::GenerateGhostName(),
                                                 car);
    race.raceReplay->GetGhost(ghost->ghost_upload_id, car);
    if (ghost->car) MVCarHandler::playerCarCatalogue.SawACar(ghost->car->UniqueCarKey);
}

void RaceStart::ChooseScriptedGhost() {
    auto& entrants = race.currentRace->participants;
    auto found =
        std::ranges::find(entrants, "ghostPlayer", [](auto& entrant) { return entrant->GetPlayerID(); });
    if (found == entrants.end()) return race.EnableTouchToAccelerate();
    race.raceReplay->GetGhostFromFile((*found)->ghost_file_name, TakeAsOpponent(*found));
}

Ptr<Car> RaceStart::TakeAsOpponent(const Ptr<MVRace::Participant>& entrant) {
    auto& entrants = race.currentRace->participants;
    race.raceReplay->ghostParticipant = entrant;
    entrant->tempRank = int(std::ranges::find(entrants, entrant) - entrants.begin()) + 1;
    // Whose car is unknown drives one like the player's.
    return entrant->GetCar() ? Car::GetCarFromCardata(entrant->GetCar()) : race.currentCar;
}

// --- The countdown

static std::string TextOr(const std::string& key, const std::string& otherwise) {
    return LocalizationManager::instance ? LocalizationManager::GetLozalizedString("", key, otherwise)
                                         : otherwise;
}

void RaceStart::ShowHeader() {
    race.dizivUzerUI->SetIngameHeader(true);
    race.dizivUzerUI->EnableSpeedoMeter();
}

Routine RaceStart::HandleSpecialNotification() {
    ScrewedLinesAnimated& banner = *race.dizivUzerUI->specialRaceScrewedLinesAnimated;
    int laps = race.currentRace->laps;
    banner.object->SetActive(laps > 1);
    if (laps <= 1) {
        ShowHeader();
        co_return;
    }
    skip = firstRelease = false;
    co_await Seconds(0.25);
    co_await Hold(0.25f);
    if (!skip) {
        banner.SetEnabled(true, true);
        banner.ReAnimateLinesIn();
        banner.SetTexts(std::to_string(laps), TextOr("laps", "Laps"));
        co_await Hold(2.5f);
    }
    if (banner.StartTime() > 0) banner.AnimateLinesOut(Clock::Time() - banner.StartTime() > 0.25);
    ShowHeader();
    co_await Seconds(1);
    banner.object->SetActive(false);
}

Routine RaceStart::Hold(float seconds) {
    for (float time = 0; time < seconds && !skip; time += Clock::FrameTime()) {
        co_await NextFrame{};
        bool isTouched = !Input::Touches().empty();
        // The touch that started all this doesn't count.
        skip = firstRelease && isTouched;
        firstRelease |= !isTouched;
    }
}

// A second of real time, but none of a pause.
static Routine OneTick() {
    co_await Until{[] { return Clock::TimeScale() > 0; }};
    co_await Seconds(Clock::TimeScale());
}

Routine RaceStart::HandleCountDown() {
    MVDebug::Log("Start countdown");
    co_await HandleSpecialNotification();
    DizivUzerUI& screens = *race.dizivUzerUI;
    for (int number : {3, 2, 1}) {
        race.ss_countDown->PlaySound();
        screens.SetCountdownText(std::to_string(number));
        race.onCountDown.Raise(number);
        co_await OneTick();
    }
    race.onCountDown.Raise(0);
    race.StartRace();
    race.ss_countDownGo->PlaySound();
    screens.SetCountdownText(TextOr("go", "GO"));
    co_await OneTick();
    screens.HideCountdownText();
}

Routine RaceStart::WaitForLevel() {
    co_await Until{[this] { return bool(race.currentLevelObj); }};
    if (auto& special = race.currentLevelObj->currentExtraRace) special->OnStartCountDown();
}
