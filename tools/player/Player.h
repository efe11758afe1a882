#pragma once
#include "engine/core/ErrorWatch.h"
#include "tools/player/Controls.h"
#include "tools/player/RaceSteps.h"
#include <functional>
#include <istream>

// Plays steps against the running game as a player would: through fingers and keys, in virtual time.
class Player {
public:
    // False when a step failed or an error was logged; errors then tells which, and what was on the screen
    // instead.
    bool Play(std::istream& steps, std::ostream& errors);

    // A single step; an error when it fails.
    void Do(const std::string& step);

    // False when an error was logged since, an expected one has not come, or a step has noted a cut text.
    bool End(std::ostream& errors) const;

    // Before each step.
    std::function<void()> onStep = [] {};

private:
    static constexpr double FrameTime = 1.0 / 60;

    struct Step {
        std::string action, target, rest;

        std::string Words() const { return rest.empty() ? target : target + " " + rest; }
    };
    static Step Parse(const std::string& line);
    void Run(const Step& step);

    void Pass(double seconds);
    // Frames go by until the condition holds; an error with the complaint when it never does.
    void WaitUntil(double seconds, const std::string& complaint, const std::function<bool()>& condition);
    void Wait(const Step& step);
    void Repeat(const Step& step);
    // Where to touch the control: once it is there, still, and not covered.
    Vec2 Reach(const std::string& name);

    void BecomeVeteran(const std::string& name);

    void Touch(const std::string& name, double seconds, int times = 1);
    void Drag(const Step& step);
    void Pinch(const Step& step);
    void PutFingers(const Step& step);
    void TurnWheel(const Step& step);
    void ChangeWindow(const std::string& change);
    void LetChildPlay(const Step& step);
    void Type(const Step& step);
    void Expect(const Step& step);
    void NoteCutTexts();
    void PressMiddle(const std::string& seconds);
    void ReleaseMiddle();
    void PressKey(const std::string& name);
    void Shoot(const std::string& file);

    ErrorWatch logged;
    std::string cutTexts;
    bool isMiddlePressed = false;
    double touchedAt = -1;
    RaceSteps race{FrameTime};
};
