#pragma once
#include "tests/game/PlayerTest.h"

// A player who can do everything at once, and all that there is to do.
class RichPlayerTest : public PlayerTest {
protected:
    using Done = std::function<void()>;
    static constexpr int Riches = 100000;

    // Runs done once it is over, in good or bad. Those that tell nobody have tells false.
    struct Action {
        const char* name;
        std::function<void(Done)> start;
        bool tells = true;
    };
    static const std::vector<Action> loads, actions;

    // Time passes in larger steps here: much of it is waiting. False when it was too short.
    static bool Wait(const std::function<bool()>& condition, double seconds);
    static void Wait(double seconds);

    // Makes the signed-in player one who can do all of it, whatever was done before.
    void Prepare();
    void Reload();
};
