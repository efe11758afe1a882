#pragma once
#include "engine/files/PassingHome.h"
#include "tools/answering/Attempt.h"
#include <set>

// All actions with all faults. Each case is a game of its own, and always the same player's.
class Table {
public:
    struct Choice {
        std::string action;           // empty: all
        std::set<std::string> faults; // likewise
        std::string shots;            // a folder for a picture of each case that fails
        int atOnce = 1;               // so many games
        size_t part = 0, parts = 1;   // only every so manieth action
    };
    explicit Table(const Choice& choice);

    // False when a case failed; lines tell what was wrong.
    bool Play();

private:
    struct Case {
        const Action* action;
        const Action::Request* request;
        Fault fault;

        std::string Name() const;
    };
    void SetUpPlayer() const;
    std::vector<Case> Cases(bool areWell) const;
    // How many have failed.
    size_t PlayAll(const std::vector<Case>& cases) const;
    bool PlayCase(const Case& played) const;
    // What was wrong.
    std::string Try(const Case& played, Player& player) const;

    const Choice choice;
    const PassingHome home;
    const std::filesystem::path folder; // that home
    std::vector<Action> actions;
};
