#pragma once
#include "engine/ui/input/Input.h"
#include "tools/player/child/Dice.h"
#include <deque>
#include <map>
#include <optional>

// Touches whatever is on the screen, and likes best what it has touched least.
class Hand {
public:
    explicit Hand(Dice& dice) : dice(dice) {}

    void TapControl() { Tap(ChooseControl()); }
    void TapAnywhere() { Tap(ChooseAnywhere()); }
    void TapTwice();
    void TapTwoControls();
    void Hold();
    void Drag();
    void Pinch();
    void TurnWheel();
    void PressBack() { PressKey(Key::Escape, "back"); }
    void PressAnyKey();
    // Into the field that has the focus.
    void Type();
    // With good timing, while the race goes on.
    void Drive();
    static bool CanDrive();

    // Frames of any length, as slow phones have them.
    void Pass(double seconds);
    void Note(const std::string& deed);
    // What it did last, a line each.
    std::string LastDeeds() const;
    // How often each operation was pressed.
    const std::map<std::string, int>& Operations() const { return operations; }

private:
    Vec2 ChooseControl();
    Vec2 ChooseAnywhere();
    void Tap(Vec2 place, double seconds = 0);
    void PressKey(Key key, const std::string& name);

    Dice& dice;
    std::map<std::string, int> touches, operations;
    std::deque<std::string> deeds;
};
