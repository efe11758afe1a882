#include "tools/answering/Attempt.h"
#include "engine/core/Error.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Scenes.h"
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
    Json usual{{"before", Held()}};
    witness.Start([] { return false; });
    player.Do(action.ask);
    if (std::string missed = Miss(0); !missed.empty()) throw Error("without any fault: " + missed);
    Do({"wait 1"});
    usual["done"] = Held();
    GoHome(); // which may do more, as claiming what is left
    usual["after"] = Held();
    for (const Witness::Sentence& sentence : witness.said) usual["said"].Add(sentence.text);
    return usual;
}

void Attempt::Play(Fault fault, const Json& usual) {
    GetThere();
    witness.Start([&] { return Holdings::HasChanged(usual["before"], usual["done"], Held()); });
    Ask(fault);
    bool isDone = IsAnswered(fault, usual) || AskAgain();
    GoHome();
    CheckCounters();
    if (isDone) CheckBooks(usual);
    CheckSentences(fault, usual);
    faults.insert(faults.end(), witness.faults.begin(), witness.faults.end());
}

void Attempt::GetThere() {
    Do({action.isNewcomers ? "wait scene MVSignUp" : "wait scene MVLobby", "wait 2"});
    Do(action.needs);
    Do({"wait 2"});
    Do(action.way);
    if (action.IsPress()) Do({"wait object " + action.ask.substr(4)}); // what shows it may be asked for, too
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
    case Fault::Cut:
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
    std::string disturbance = Disturbance(fault);
    // Without a connection some questions close before they could be answered.
    bool comesLater = fault == Fault::Offline && action.IsPress();
    if (!disturbance.empty() && !comesLater) Switches::Run(disturbance);
    Do({action.ask + (fault == Fault::Twice ? " twice" : "")});
    if (comesLater) Switches::Run(disturbance);
    if (fault == Fault::Busy) player.Do("wait 10");
    if (fault == Fault::Offline) player.Do("wait 25");
    // A video plays first, or a code is looked up. A second later the game would leave the screen.
    if (fault == Fault::Cut) Do({"wait 5", "offline", "wait 18"});
    if (fault >= Fault::Busy && fault <= Fault::Cut) Mishaps::End();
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

// What is said when no answer has come. It leaves open what was done.
static bool IsOpen(const std::string& sentence) {
    return sentence.find("We've lost the connection") != std::string::npos;
}

// These are true as long as there is none.
static bool IsAboutConnection(const std::string& sentence) {
    return IsOpen(sentence) ||
           std::ranges::any_of(std::array{"No internet", "Reconnecting", "Connected"},
                               [&](const char* words) { return sentence.starts_with(words); });
}

// Whether the player has what he asked for. Who has left asks again only for what was not done.
bool Attempt::IsAnswered(Fault fault, const Json& usual) {
    constexpr double Patience = 20;
    bool hasStayed = fault < Fault::Left, leavesTrace = usual["before"] != usual["done"];
    if (!hasStayed) return !leavesTrace || witness.isDone();
    std::string missed = Miss(Patience);
    // What is shown at once may still be on its way.
    for (double end = Clock::RealSeconds() + Patience;
         leavesTrace && !witness.isDone() && Clock::RealSeconds() < end;)
        player.Do("wait 1");
    bool isDone = leavesTrace ? witness.isDone() : missed.empty();
    auto isAboutWish = [](const Witness::Sentence& sentence) { return !IsAboutConnection(sentence.text); };
    if (isDone && !missed.empty() && std::ranges::none_of(witness.said, isAboutWish))
        faults.push_back("it was done, and neither shown nor told: " + missed);
    if (!isDone && witness.said.empty()) faults.push_back("it was not done, and nothing was said");
    return isDone;
}

static bool CanPress(const std::string& name) {
    Controls controls;
    auto* control = controls.Find(name);
    return control && controls.PlaceToTouch(*control);
}

// False when there is no other chance.
bool Attempt::AskAgain() {
    Mishaps::End();
    witness.StopListening();
    player.Do("wait 1");
    if (CanPress("\"OK\"")) Do({"tap \"OK\"", "wait 1"});
    if (action.IsPress() && CanPress(action.ask.substr(4))) {
        Do({action.ask});
        if (Miss(5).empty()) return true;
    }
    if (action.isPassing) return false;
    GoHome();
    Do(action.way);
    Do({action.ask});
    if (std::string missed = Miss(5); !missed.empty())
        faults.push_back("it does not work afterwards either: " + missed);
    return true;
}

// What a player does who closes whatever has come; nothing at home.
static std::string NextStepHome(bool isNewcomer) {
    static const char* const ways[] = {"\"Reconnect\"", "\"OK\"",        "ToolboxDone", "TapArea",
                                       "CloseReveal",   "RevealOverlay", "CarContinue", "Continue",
                                       "CloseVideo",    "Leave",         "Quit",        "PauseButton"};
    if (Senses::IsAtHome()) return "";
    Controls controls;
    for (const char* way : ways)
        if (auto* control = controls.Find(way); control && controls.PlaceToTouch(*control))
            return std::string("tap ") + way;
    if (isNewcomer) return "";
    return Scenes::Current() == "DizivUzer" ? "drive 3" : "key back"; // a race is left once it has begun
}

void Attempt::GoHome() {
    constexpr int MostSteps = 40;
    for (int steps = 0; steps < MostSteps; ++steps) {
        std::string step = NextStepHome(action.isNewcomers);
        if (step.empty()) return;
        try {
            player.Do(step);
        } catch (const std::exception&) { // what was to be pressed has gone by itself
        }
        player.Do("wait 0.6");
    }
    throw Error("there is no way back to the lobby");
}

// What the backend holds of the player by now.
Json Attempt::Held() const {
    Json held = Holdings::Read();
    Json lasting = Json::MakeObject();
    auto varies = [this](const std::string& place) {
        return std::ranges::any_of(action.varying,
                                   [&](auto& part) { return (place + " ").starts_with(part + " "); });
    };
    for (auto& [place, value] : held.Members())
        if (!varies(place)) lasting[place] = value;
    return lasting;
}

void Attempt::CheckCounters() {
    constexpr int Patience = 15; // seconds until what was missed has been loaded
    for (int seconds = 0; !Counters::Differences().empty() && seconds < Patience; ++seconds)
        player.Do("wait 1");
    if (std::string lines = Counters::Differences(); !lines.empty()) faults.push_back(lines);
}

void Attempt::CheckBooks(const Json& usual) {
    bool isSamePlayer =
        usual["before"]["id"] == usual["after"]["id"]; // what a new one has is drawn by chance
    if (!isSamePlayer) return;
    if (std::string lines = Holdings::Differences(usual["after"], Held()); !lines.empty())
        faults.push_back("the backend holds something else than usual:\n" + lines);
}

// Whether it says that the work was not done.
static bool IsRegret(const std::string& sentence) {
    return std::ranges::any_of(std::array{"try again", "Try again", "Try another", "Nothing was taken",
                                          "Could not", "could not", "None of your cars", "No luck?",
                                          "didn't work", "DIDN'T WORK"},
                               [&](const char* words) { return sentence.find(words) != std::string::npos; });
}

// With a connection. Most requests are sent twice, but for the end of an account.
static bool IsUnheard(Fault fault, bool wasDone) {
    return fault == Fault::RacedInVain || (fault == Fault::Lost && !wasDone);
}

static bool IsReceipt(const std::string& sentence) { return sentence.starts_with("BOUGHT"); }

void Attempt::CheckSentences(Fault fault, const Json& usual) {
    bool wasAway = fault == Fault::Offline || fault == Fault::Cut;
    for (auto& [sentence, wasDone] : witness.said) {
        if (Holds(usual["said"], sentence)) continue;
        bool isTrue = IsRegret(sentence)    ? !wasDone
                      : IsReceipt(sentence) ? wasDone
                      : IsAboutConnection(sentence)
                          ? wasAway || (IsOpen(sentence) && IsUnheard(fault, wasDone))
                          : fault == Fault::Refused;
        if (!isTrue) faults.push_back((wasDone ? "says, though it was done: " : "says: ") + sentence);
    }
}
