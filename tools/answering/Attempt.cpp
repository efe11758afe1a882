#include "tools/answering/Attempt.h"
#include "engine/core/Error.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/input/Input.h"
#include "services/Switches.h"
#include "services/backend/Values.h"
#include "tools/answering/Holdings.h"
#include "tools/player/Controls.h"
#include "tools/player/Player.h"
#include "tools/player/Senses.h"
#include "tools/player/child/Counters.h"
#include "tools/player/child/Mishaps.h"
#include <algorithm>
#include <array>

Json Attempt::Learn() {
    GetThere();
    Json usual{{"before", Holdings::Read()}};
    witness.Start([] { return false; });
    player.Do(action.ask);
    if (std::string missed = Miss(0); !missed.empty()) throw Error("without any fault: " + missed);
    GoHome();
    usual["after"] = Holdings::Read();
    for (const Witness::Sentence& sentence : witness.said) usual["said"].Add(sentence.text);
    return usual;
}

void Attempt::Play(Fault fault, const Json& usual) {
    GetThere();
    witness.Start([&] { return Holdings::HasChanged(usual["before"], usual["after"], Holdings::Read()); });
    Ask(fault);
    if (!IsAnswered(fault, usual)) AskAgain();
    GoHome();
    CheckBooks(usual);
    CheckSentences(usual);
    faults.insert(faults.end(), witness.faults.begin(), witness.faults.end());
}

void Attempt::GetThere() {
    Do(action.needs);
    player.Do("wait 2");
    Do(action.way);
}

void Attempt::Do(const std::vector<std::string>& steps) {
    for (const std::string& step : steps) try {
            step == "home" ? GoHome() : player.Do(step);
        } catch (const std::exception& error) {
            throw Error(step + ": " + error.what());
        }
}

std::string Attempt::Disturbance(Fault fault) const {
    switch (fault) {
    case Fault::Lost:
        return "lose 1 for " + request.name;
    case Fault::Unheard:
        return "lose 1 answers for " + request.name;
    case Fault::Refused:
        return "refuse " + request.refusal + " for " + request.name;
    case Fault::Unexplained:
        return "refuse for " + request.name;
    case Fault::Busy:
        return "throttle 1000000";
    case Fault::Offline:
        return "offline";
    case Fault::Left:
    case Fault::Raced:
        return "delay 7000 for " + request.name;
    case Fault::RacedInVain:
        return "lose 2 for " + request.name;
    default:
        return "";
    }
}

void Attempt::Ask(Fault fault) {
    if (std::string disturbance = Disturbance(fault); !disturbance.empty()) Switches::Run(disturbance);
    player.Do(action.ask + (fault == Fault::Twice ? " twice" : ""));
    if (fault == Fault::Busy) player.Do("wait 10");
    if (fault == Fault::Offline) player.Do("wait 25");
    if (fault == Fault::Busy || fault == Fault::Offline) Mishaps::End();
    if (fault < Fault::Left) return;
    GoHome();
    if (fault > Fault::Left) Race();
    player.Do("wait 8");
}

void Attempt::Race() {
    player.Do("race city0");
    player.Do("drive 18");
    GoHome();
}

// What stays unseen for so long; empty when all was seen.
std::string Attempt::Miss(double seconds) {
    double end = Clock::RealSeconds() + seconds;
    for (size_t seen = 0; seen < action.see.size();) try {
            player.Do(action.see[seen]);
            ++seen;
        } catch (const std::exception& error) {
            if (Clock::RealSeconds() > end) return action.see[seen] + ": " + error.what();
        }
    return "";
}

// Whether the player has what he asked for. Who has left asks again only for what was not done.
bool Attempt::IsAnswered(Fault fault, const Json& usual) {
    constexpr double Patience = 20;
    bool hasStayed = fault < Fault::Left, leavesTrace = usual["before"] != usual["after"];
    if (!hasStayed) return !leavesTrace || witness.isDone();
    std::string missed = Miss(Patience);
    // What is shown at once may still be on its way.
    for (double end = Clock::RealSeconds() + Patience;
         leavesTrace && !witness.isDone() && Clock::RealSeconds() < end;)
        player.Do("wait 1");
    bool isDone = leavesTrace ? witness.isDone() : missed.empty();
    if (isDone && !missed.empty()) faults.push_back("it was done, but never shown: " + missed);
    if (!isDone && witness.said.empty()) faults.push_back("it was not done, and nothing was said");
    return isDone;
}

void Attempt::AskAgain() {
    Mishaps::End();
    witness.StopListening();
    GoHome();
    Do(action.way);
    player.Do(action.ask);
    if (std::string missed = Miss(5); !missed.empty())
        faults.push_back("it does not work afterwards either: " + missed);
}

void Attempt::GoHome() {
    static const char* const ways[] = {"\"Reconnect\"", "\"OK\"",        "ToolboxDone", "TapArea",
                                       "CloseReveal",   "RevealOverlay", "CarContinue", "Continue",
                                       "CloseVideo",    "Leave",         "Quit",        "PauseButton"};
    constexpr int MostSteps = 40;
    for (int steps = 0; !Senses::IsAtHome(); ++steps) {
        if (steps == MostSteps) throw Error("there is no way back to the lobby");
        Controls controls;
        auto canBePressed = [&](const char* name) {
            auto* control = controls.Find(name);
            return control && controls.PlaceToTouch(*control);
        };
        auto way = std::ranges::find_if(ways, canBePressed);
        bool isBeforeStart = way == std::end(ways) && Scenes::Current() == "DizivUzer";
        player.Do(isBeforeStart           ? "drive 3"
                  : way == std::end(ways) ? "key back"
                                          : std::string("tap ") + *way);
        player.Do("wait 0.6");
    }
}

void Attempt::CheckBooks(const Json& usual) {
    constexpr int Patience = 15; // seconds until what was missed has been loaded
    for (int seconds = 0; !Counters::Differences().empty() && seconds < Patience; ++seconds)
        player.Do("wait 1");
    if (std::string lines = Counters::Differences(); !lines.empty()) faults.push_back(lines);
    if (std::string lines = Holdings::Differences(usual["after"], Holdings::Read()); !lines.empty())
        faults.push_back("the backend holds something else than usual:\n" + lines);
}

// Whether what it says would be a lie once the work was done.
static bool SaysNothingWasDone(const std::string& sentence) {
    return std::ranges::any_of(std::array{"try again", "Nothing was taken", "NOT BOUGHT"},
                               [&](const char* words) { return sentence.find(words) != std::string::npos; });
}

void Attempt::CheckSentences(const Json& usual) {
    for (auto& [sentence, wasDone] : witness.said)
        if (!Holds(usual["said"], sentence))
            faults.push_back((wasDone && SaysNothingWasDone(sentence) ? "a lie: " : "said: ") + sentence);
}
