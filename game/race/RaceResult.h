#pragma once
#include <functional>
#include <limits>
#include <string>

class DizivUzerController;
struct MVRace;
struct RaceRun;

// What others learn of a run.
class RaceResult {
public:
    explicit RaceResult(DizivUzerController& race) : race(race) {}

    // For the header of the race's view.
    void SetBestTimesFromRace();
    // Times are real seconds, the others shares of the race's time.
    void ParticipateInRaceGameSparks(float endTime, float driftPercent, float pressPercent);
    // Fills the finish list.
    void ListEntrants(float endTime);
    // Tells how far the test drive went.
    void OnEndTestDriveLevel();

private:
    void ShowBest(const std::string& name, float time);
    void SendRun(const MVRace& entered, const RaceRun& run);
    void SendQuickRun(const MVRace& entered, const RaceRun& run, const std::function<void()>& onError);
    void SendListedRun(const MVRace& entered, const RaceRun& run, const std::function<void()>& onError);
    void ParticipateInOnboardingRace(MVRace& entered, float endTime);
    void ParticipateInRaceCallBack();
    void ParticipateCallBackError();
    std::string ObstacleHits() const;

    DizivUzerController& race;
    float raceBestTime = std::numeric_limits<float>::max();
};
