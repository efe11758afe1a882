#pragma once
#include "engine/core/Error.h"
#include "engine/scene/Scenes.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/shell/lobby/MVLobby.h"
#include "game/social/MVSignin.h"
#include "game/ui/loading/MVSceneloader.h"
#include "services/StandIns.h"
#include "tests/EngineTest.h"

// The game as a new player starts it, up to an empty sign-up, with the outside services that it asks.
class GameTest : public EngineTest {
protected:
    GameTest() {
        MVSceneloader::showBeta = false; // tests go to their scenes without passing the lobby
        Scenes::Load("MVFirstScene");
        for (int frame = 0; Scenes::Current() != "MVSignUp"; ++frame) {
            if (frame == 600) throw Error("the game did not come to its sign-up");
            Frames(1);
        }
        MVSignin::instance->object->DestroyNow(); // else it would sign in by itself, and leave for the lobby
    }
    ~GameTest() override { Loop::Quit(); } // while the services are still there

    StandIns services;
};
