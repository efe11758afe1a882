#include "tools/player/child/Child.h"
#include "engine/core/Error.h"
#include "engine/core/ErrorWatch.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/widgets/InputField.h"
#include "services/Switches.h"
#include "tools/player/Senses.h"
#include "tools/player/WindowSteps.h"
#include "tools/player/child/Counters.h"
#include "tools/player/child/Mishaps.h"

void Child::Play(int actions) {
    try {
        while (done < actions) {
            ++done;
            ++scenes[Scenes::Current()];
            Disturb();
            Act();
            if (dice.OneIn(1500)) Screen::DrawNextFrames(1); // virtual time draws nothing by itself
            hand.Pass(dice.Of({0.0, 0.0, 0.2, 0.3, 0.6}));
            CheckLog();
            if (dice.OneIn(200) || done == actions) CheckUp();
        }
    } catch (const std::exception& error) {
        throw Error("at action " + std::to_string(done) + ": " + error.what() + "\nThe last deeds:\n" +
                    hand.LastDeeds());
    }
}

void Child::Act() {
    if (InputField::Focused() && !dice.OneIn(3)) return hand.Type();
    if (Hand::CanDrive() && dice.OneIn(8)) return hand.Drive();
    int lot = dice.Below(200);
    auto isDrawn = [&](int lots) { return (lot -= lots) < 0; };
    if (isDrawn(20)) return hand.Drag();
    if (isDrawn(14)) return hand.TapAnywhere();
    if (isDrawn(12)) return hand.TapTwice();
    if (isDrawn(10)) return hand.TapTwoControls();
    if (isDrawn(8)) return hand.PressBack();
    if (isDrawn(4)) return Wait();
    if (isDrawn(3)) return hand.PressAnyKey();
    if (isDrawn(2)) return hand.Hold();
    if (isDrawn(2)) return hand.Pinch();
    if (isDrawn(2)) return hand.TurnWheel();
    if (isDrawn(1)) return Resize();
    if (isDrawn(1)) return LeaveForAMoment();
    hand.TapControl();
}

void Child::Disturb() {
    if (dice.OneIn(25)) Mishaps::End();
    if (!dice.OneIn(30)) return;
    std::string mishap = Mishaps::Choose(dice);
    hand.Note("-- " + mishap);
    Switches::Run(mishap);
    ++mishaps;
}

void Child::Resize() {
    std::string size = dice.Of({"750x1334", "375x812", "768x1024", "960x540", "200x200"});
    hand.Note("resizes to " + size);
    WindowSteps::Change(size);
}

void Child::LeaveForAMoment() {
    hand.Note("leaves the game for a moment");
    for (const char* change : {"unfocus", "hide", "show", "focus"}) {
        WindowSteps::Change(change);
        hand.Pass(0.2);
    }
}

void Child::Wait() {
    hand.Note("waits");
    hand.Pass(dice.Of({1, 2, 3, 8}));
}

void Child::CheckLog() const {
    if (!logged.Unexpected().empty()) throw Error(logged.Unexpected());
}

void Child::CheckUp() {
    hand.Note("-- all is well again");
    Mishaps::End();
    FindWayHome();
    WaitForCounters();
    CheckLog();
    ++checkUps;
    // Gifts, so that purchases, levels, divisions and news come its way.
    Switches::Run(dice.Of({"grant greens 300", "grant tools 500", "grant xp 400", "grant points 9",
                           "grant slots 1", "grant friends 1", "grant parts pebble 300",
                           "grant parts sprocket 300", "grant item roof_crown01 1", "message sunday_drive 9",
                           "message barn_find", "message surfboard"}));
}

void Child::FindWayHome() {
    constexpr int MostTries = 1500; // enough for a newcomer to stumble through the first steps
    for (int tries = 0; !Senses::IsAtHome(); ++tries) {
        if (tries == MostTries) throw Error("there is no way back to the lobby");
        if (InputField::Focused() && dice.OneIn(2))
            hand.Type();
        else if (Hand::CanDrive() && dice.OneIn(2))
            hand.Drive();
        else if (dice.OneIn(2))
            hand.PressBack();
        else
            hand.TapControl();
        hand.Pass(0.6);
        CheckLog();
    }
}

// What a lost answer has left out comes with the next check of the connection; what a toolbox holds counts
// once it is opened.
void Child::WaitForCounters() {
    constexpr int MostSeconds = 100;
    for (int seconds = 0; !Counters::Differences().empty(); ++seconds) {
        if (seconds == MostSeconds) throw Error("the counters stay wrong: " + Counters::Differences());
        hand.Pass(1);
        FindWayHome();
    }
}

std::string Child::Report() const {
    std::string text = std::to_string(done) + " actions, " + std::to_string(mishaps) + " mishaps, " +
                       std::to_string(checkUps) + " check-ups\n";
    for (auto& [scene, count] : scenes) text += "  in " + scene + " " + std::to_string(count) + "\n";
    for (auto& [name, count] : hand.Operations())
        text += "  pressed " + name + " " + std::to_string(count) + "\n";
    return text;
}
