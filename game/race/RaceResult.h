#pragma once

class DizivUzerController;

// What others learn of a run.
class RaceResult {
public:
    explicit RaceResult(DizivUzerController& race) : race(race) {}

    // For the header of the race's view.
    void SetBestTimesFromRace() {}
    // Times are real seconds, the others shares of the race's time.
    void ParticipateInRaceGameSparks(float /*endTime*/, float /*driftPercent*/, float /*pressPercent*/) {}
    // Fills the finish list.
    void ListEntrants(float /*endTime*/) {}
    // Tells how far the test drive went.
    void OnEndTestDriveLevel() {}

private:
    [[maybe_unused]] DizivUzerController& race;
};
