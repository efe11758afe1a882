#pragma once
#include "game/backend/account/AccountRequests.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/account/SettingsLoad.h"
#include "game/backend/account/SignInRequests.h"
#include "game/data/player/GSPlayer.h"
#include "game/ui/MVMessage.h"
#include "services/Switches.h"
#include "tests/game/GameTest.h"

// The game and the outside services, with a player signed in wherever a test wants one. On virtual time.
class PlayerTest : public GameTest {
protected:
    static MVGameSparksHandler& Backend() { return MVManagers::Backend(); }
    static GSPlayer& Player() { return *MVManagers::MyPlayer(); }

    // A new player on this device, or the one who is known here.
    void SignIn(const std::string& name = "Robin") {
        Backend().signIn->CreateUserFromDevice(name, {}, [=, this] { SignIn(name); }, false);
        WaitForPlayer();
    }

    // Until player and game data are all there. As the sign-up screen does, it asks again when nothing comes.
    void WaitForPlayer() {
        for (int tries = 0; tries < 20 && !IsLoaded(); ++tries)
            if (!WaitUntil(IsLoaded, 8)) Backend().playerLoad->UpdatePlayerDetails();
        ASSERT_TRUE(IsLoaded());
        Pass(2); // until all that follows from it is done
    }
    static bool IsLoaded() {
        auto player = MVManagers::MyPlayer();
        return player && player->setFromGamesparks && SettingsLoad::IsUpToDate();
    }

    // False when the time was too short.
    bool WaitUntil(const std::function<bool()>& condition, double seconds = 60) {
        for (int frames = int(seconds * 60); frames > 0 && !condition(); --frames) Frames(1);
        return condition();
    }

    // Those on screen and those that wait to be shown, the next one first.
    static std::vector<MVMessageInstance> Messages() {
        std::vector<MVMessageInstance> all;
        for (auto& message : MVMessage::instance->MessageQueue()) all.push_back(*message);
        return all;
    }

    // How often the game has asked the backend this, so far.
    static int Requests(const std::string& name) { return MVDebug::APIRequestDic[name]; }
};
