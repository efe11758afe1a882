#pragma once
#include "engine/core/Fields.h"
#include "engine/files/Json.h"
#include "tools/answering/Action.h"
#include "tools/answering/Witness.h"

class Player;

// What becomes of a request.
enum class Fault {
    None,
    Lost,        // it does not arrive
    Unheard,     // its answer does not arrive
    Refused,     // with a reason
    Unexplained, // refused without one
    Busy,        // the backend has no time for 10 s
    Offline,     // the connection is gone for 25 s
    Cut,         // the answer does not arrive, and then the connection is gone for 18 s
    Twice,       // the button is pressed twice
    Left,        // the player leaves before the answer comes
    Raced,       // and starts a race
    RacedInVain, // while no answer comes at all
};
ENUM_NAMES(Fault, None, Lost, Unheard, Refused, Unexplained, Busy, Offline, Cut, Twice, Left, Raced,
           RacedInVain)

// One action with one fault, from the lobby back to the lobby.
class Attempt {
public:
    Attempt(Player& player, const Action& action, const Action::Request& request)
        : player(player), action(action), request(request) {}

    // How it goes without a fault: what the backend holds before and afterwards, and what is said.
    Json Learn();
    void Play(Fault fault, const Json& usual);

    const std::vector<std::string>& Faults() const { return faults; }

private:
    void GetThere();
    void Do(const std::vector<std::string>& steps);
    std::string Disturbance(Fault fault) const;
    void Ask(Fault fault);
    void Race();
    void GoHome();
    std::string Miss(double seconds);

    bool IsAnswered(Fault fault, const Json& usual);
    bool AskAgain();
    Json Held() const;
    void CheckCounters();
    void CheckBooks(const Json& usual);
    void CheckSentences(Fault fault, const Json& usual);

    Player& player;
    const Action& action;
    const Action::Request request; // that goes wrong
    Witness witness;
    std::vector<std::string> faults;
};
