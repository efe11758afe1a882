#pragma once
#include "game/backend/MVGameSparksHandler.h"
#include "game/shell/MVManagers.h"
#include "services/StandIns.h"
#include "tests/EngineTest.h"

// A game with its log, texts, backend client and hub, and the outside services that it asks.
class GameTest : public EngineTest {
protected:
    GameTest() {
        Place(R"(<template>
          <object name="DoNotDestroyOnLoad">
            <GlobalDelayedActionHandler/> <MVDebug/> <LocalizationManager/> <MVTimeHandler/>
            <MVGameSparksHandler id="backend"/> <MVManagers mvGameSparksHandler="backend"/>
          </object>
        </template>)");
    }
    ~GameTest() override { Loop::Quit(); }

    StandIns services;
};
