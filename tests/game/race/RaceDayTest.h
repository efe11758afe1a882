#pragma once
#include "game/data/races/MVRace.h"
#include "game/race/DizivUzerController.h"
#include "game/race/hud/DizivUzerUI.h"
#include "tests/game/PlayerTest.h"
#include "tools/racer/Thumb.h"

// A player who is past the first steps and has a car, at races of the backend's. No callback may fail.
class RaceDayTest : public PlayerTest {
protected:
    using Race = DizivUzerController;
    using Moment = std::function<bool()>;

    RaceDayTest();
    ~RaceDayTest() override;

    // As the backend has it now: one lap, open to all cars.
    Ptr<MVRace> ListedRace();
    Ptr<MVRace> QuickRace();
    // Hands the race over, and has its scene loaded.
    void Enter(const Ptr<MVRace>& race, Race::RaceType type = Race::RaceType::NORMAL);

    // Drives with good timing and goes on through the results. False when the moment never came.
    bool PlayUntil(const Moment& moment);
    static bool IsAtStart();
    static bool HasFinished() { return Race::instance && !Race::instance->IsRaceGoing(); }
    static bool IsInLobby();
    // In the lobby or with the races.
    static bool HasLeftRace();
    // The screen with that class of component.
    template <class Screen> static bool Shows() {
        return Race::instance && Hud().object->GetInChildren<Screen>();
    }

    static DizivUzerUI& Hud() { return *Race::instance->dizivUzerUI; }
    static Ptr<Car> OwnCar();
    // All texts that are shown in the object of that name, with a "|" behind each.
    static std::string TextsOf(const char* name);

    std::optional<Thumb> thumb;

private:
    std::string failures;
    Object& listener = Object::Create("Listener");
};
