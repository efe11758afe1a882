#pragma once
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/player/GSPlayer.h"
#include "services/StandIns.h"
#include "tests/EngineTest.h"

// The managers hub with a signed-in player, which never connects to the outside services.
class HubTest : public EngineTest {
protected:
    HubTest() {
        GameVersionHelper::GetVersionHelper().isDevelopment = false;
        MVManagers::shouldReconnect = false;
        StartHub();
    }
    ~HubTest() override { Loop::Quit(); } // while the services are still there

    // As at the start of the game; whatever the files hold by now is read.
    void StartHub() {
        if (MVManagers::instance) MVManagers::instance->object->DestroyNow();
        Object& hub =
            Place(R"(<template><object name="hub"><LocalizationManager/><GlobalDelayedActionHandler/>
            <MVGameSparksHandler/><MVCarHandler rarenessNames="rarity_common rarity_uncommon"/>
            <ColorHandler colorRainbow="red blue" carColors="cars/colors#*" rarityColors="common uncommon"/>
            <MVManagers mvCarhandler="hub" colorHandler="hub" mvGameSparksHandler="hub"/></object></template>)");
        hub.Get<MVGameSparksHandler>()->myPlayer = Make<GSPlayer>();
        Frames(3);
    }

    Ptr<Car> AddCar(const std::string& id, const std::string& unicar) {
        auto data = Make<CarData>();
        data->SetGsID(id);
        data->UniqueCarKey = unicar;
        MVCarHandler::playerCarlist.push_back(Make<Car>(data));
        return MVCarHandler::playerCarlist.back();
    }
    MVManagers& Hub() { return *MVManagers::instance; }

    StandIns services;
};
