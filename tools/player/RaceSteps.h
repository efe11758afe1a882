#pragma once
#include "engine/core/Ptr.h"
#include "tools/racer/Thumb.h"
#include <functional>
#include <optional>
#include <string>

struct MVRace;

// Steps that start a race without the menus, and drive it.
class RaceSteps {
public:
    explicit RaceSteps(double frameTime) : frameTime(frameTime) {}

    // A track's key for a test drive, a scripted race's id or a listed race's name. Ends on the start screen.
    void Start(const std::string& name, const std::string& options);
    // With good timing. Without a time: to the finish. With one, the finger stays as it is.
    void Drive(std::optional<double> seconds);
    // Takes the finger off the screen.
    void Stop() { thumb.reset(); }

private:
    Ptr<MVRace> FindRace(const std::string& name) const;
    Ptr<MVRace> FindQuickRace() const;
    void LoadScene() const;
    void WaitUntil(const char* complaint, const std::function<bool()>& condition) const;

    double frameTime;
    std::optional<Thumb> thumb;
    float withRival = 0; // seconds of this run in which the player sees the ghost
};
