#pragma once
#include "engine/files/Folders.h"
#include "engine/scene/Scenes.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/shell/MVManagers.h"
#include "services/StandIns.h"
#include "tests/EngineTest.h"

// A folder in which nobody has played yet.
class NewPlayersFolder {
public:
    NewPlayersFolder() {
        static int players = 0; // never the same one: its preferences may still be known
        Folders::SetHome(home / ("player" + std::to_string(++players)));
    }
    ~NewPlayersFolder() {
        std::filesystem::remove_all(Folders::Home());
        Folders::SetHome(home);
    }

private:
    const std::filesystem::path home = Folders::Home();
};

// The game as a new player starts it, up to the sign-up, with the outside services that it asks.
class GameTest : public EngineTest {
protected:
    GameTest() {
        Scenes::Load("MVFirstScene");
        while (Scenes::Current() != "MVSignUp") Frames(1);
    }
    ~GameTest() override { Loop::Quit(); } // while the services are still there

    NewPlayersFolder folder;
    StandIns services;
};
