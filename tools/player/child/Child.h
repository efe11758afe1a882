#pragma once
#include "tools/player/child/Hand.h"

class ErrorWatch;

// Plays without sense or patience while the services fail now and then. From time to time all is made well:
// then there must be a way back to the lobby, and the counters must come to what the backend holds.
class Child {
public:
    Child(int seed, ErrorWatch& logged) : dice(seed), logged(logged) {}

    // An error at the first fault, with what led to it.
    void Play(int actions);
    // Where it has been, and what it has pressed.
    std::string Report() const;

private:
    void Act();
    void Disturb();
    void Resize();
    void LeaveForAMoment();
    void Wait();
    void CheckLog() const;

    void CheckUp();
    void FindWayHome();
    void WaitForCounters();

    Dice dice;
    Hand hand{dice};
    ErrorWatch& logged;
    int done = 0, mishaps = 0, checkUps = 0;
    std::map<std::string, int> scenes; // actions in each
};
