#pragma once

class DizivUzerController;

// The laps of the player's car. One is over when the follower, which runs ahead of the car, has come around;
// the race is over when the car itself crosses the line after the last one.
class RaceLaps {
public:
    explicit RaceLaps(DizivUzerController& race) : race(race) {}

    void SetAmount(int rounds);
    void Reset();
    void CountStep();

    // Share of the present lap.
    float GetCurrentRoundProgress() const;
    float GetTotalRounds() const { return trackRoundsDriven + GetCurrentRoundProgress(); }
    bool IsGoalNext() const { return roundsLoopedAround >= amountOfRounds && canFinish; }

    // The follower has come to the start line, or to where the road's ends meet.
    void FollowerCrossedLine();
    void FollowerWentAround() { ++roundsLoopedAround; }

private:
    DizivUzerController& race;
    int roundsLoopedAround = 0;
    int currentRounds = 1, amountOfRounds = 3;
    bool canFinish = false; // the next goal line counts
    float trackRoundsDriven = 0, lastTrackRoundsDriven = 0;
};
