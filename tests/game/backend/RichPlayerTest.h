#pragma once
#include "tests/game/PlayerTest.h"

// A player who can do everything at once, and all that there is to do.
class RichPlayerTest : public PlayerTest {
protected:
    using Done = std::function<void()>;
    static constexpr int Riches = 100000;

    // Which ends an action tells its asker of.
    enum Tells { Nothing = 0, Success = 1, Failure = 2, Both = 3 };
    struct Action {
        const char* name;
        std::function<void(Done done, Done failed)> start;
        Tells tells = Both;
        bool isPatient = false;     // asks again after a time-out
        bool isForSure = false;     // asks again after a refusal, too
        bool bringsCabinet = false; // whose tools are counted only when it is opened
    };
    static const std::vector<Action> loads, actions;
    static std::vector<Action> LoadsAndActions();

    // Time passes in larger steps here: much of it is waiting. False when it was too short.
    static bool Wait(const std::function<bool()>& condition, double seconds);
    static void Wait(double seconds);

    // Makes the signed-in player one who can do all of it, whatever was done before.
    void Prepare();
    void Reload();
    const Json& Account() { return services.backend.world.ReadPlayer(Player().player_id); }

private:
    Json newAccount;
};
