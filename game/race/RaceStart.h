#pragma once
#include "engine/scene/motion/Routine.h"
#include "game/data/races/MVRace.h"

class DizivUzerController;

// What lies between the scene's start and the start signal: the ghost to race against and the countdown.
class RaceStart {
public:
    explicit RaceStart(DizivUzerController& race) : race(race) {}

    // Ends by enabling the touch, at once or when the ghost has come.
    void ChooseGhost();
    // From the first touch on.
    Routine HandleCountDown();
    Routine WaitForLevel();

private:
    void ChooseScriptedGhost();
    // Answers the car that the ghost is shown in.
    Ptr<Car> TakeAsOpponent(const Ptr<MVRace::Participant>& entrant);
    // Tells the number of laps, until it has been read or the player touches once more.
    Routine HandleSpecialNotification();
    Routine Hold(float seconds);
    void ShowHeader();

    DizivUzerController& race;
    bool skip = false, firstRelease = false;
};
