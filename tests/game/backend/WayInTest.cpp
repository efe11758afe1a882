#include "engine/ui/widgets/InputField.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/account/SavedSignIn.h"
#include "tests/game/GameTest.h"

#include "engine/core/Device.h"
#include "engine/files/Preferences.h"
#include "engine/files/secrets/Credentials.h"
#include "game/backend/account/KillSwitch.h"
#include "game/backend/account/SettingsLoad.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVAnnouncementsAndMessages.h"
#include "game/social/friends/MVSocial.h"
#include "services/Switches.h"
#include "services/backend/rules/people/Account.h"
#include "tests/game/NewPlayersFolder.h"

namespace {

enum class Road { NewDevice, KnownDevice, Session, SavedAccount, GamesService, SocialLogin };
ENUM_NAMES(Road, NewDevice, KnownDevice, Session, SavedAccount, GamesService, SocialLogin)

// Whole runs of the game, from the first picture to the lobby. Nothing helps it but a player's taps.
class WayInTest : public EngineTest {
protected:
    ~WayInTest() override { End(); }

    void End() {
        Loop::Quit();
        services.reset();
        folder.reset();
        MVManagers::shouldReconnect = true;
    }

    // With an account that only this road leads to.
    void Start(Road newRoad) {
        End();
        folder.emplace();
        services.emplace();
        road = newRoad;
        playerId = road == Road::NewDevice ? "" : MakeAccount();
        if (road == Road::Session) {
            Credentials::Set("backendSession", playerId);
            services.emplace();
        }
        MVSignin::shouldAutoSignInIfUserExists = true;
        Scenes::Load("MVFirstScene");
    }

    std::string MakeAccount() {
        World& world = services->backend.world;
        std::string id = Account::Create(world, "Robin");
        Json& account = world.Player(id);
        if (road == Road::KnownDevice) account["devices"].Add(Device::UniqueId());
        if (road == Road::SocialLogin) account["logins"]["FB"] = {{"id", services->social.userId}};
        if (road == Road::GamesService) {
            account["logins"]["GY"] = {{"id", services->games.userId}};
            services->games.SignIn(true, {});
        }
        if (road == Road::SavedAccount) {
            account["private_password"] = "a long secret";
            SavedSignIn::SetSavedUsername(*account["userName"].Text());
            SavedSignIn::SetSavedPassword("a long secret");
        }
        world.store.Commit();
        return id;
    }

    // Whenever the sign-up screen asks, the player answers; again when nothing came of it.
    void Tap() {
        if (!MVSignin::instance || Clock::RealSeconds() < nextTap) return;
        MVSignin& screen = *MVSignin::instance;
        if (Object::FindAnywhere("CreatePlayer")) {
            ++timesAsked;
            if (road == Road::NewDevice) {
                screen.Bttn_NewPlayer();
                screen.Bttn_AcceptTerms();
                return;
            }
            if (road == Road::SocialLogin) screen.object->Operate("Bttn_ExternalFacebook");
            if (road == Road::GamesService) screen.object->Operate("Bttn_ExternalNativeSocial");
        } else if (Object::FindAnywhere("Nickname")) {
            auto* field = Object::FindAnywhere("Name")->Get<InputField>();
            field->SetText("Robin");
            field->OnChange.Raise();
            screen.Bttn_SetNickName();
        } else {
            return;
        }
        nextTap = Clock::RealSeconds() + 35;
    }

    bool PlayUntil(const std::function<bool()>& condition, double seconds) {
        for (int steps = int(seconds * 4); steps > 0 && !condition(); --steps) {
            Loop::Frame(0.25);
            Tap();
        }
        return condition();
    }
    bool PlayUntil(const char* scene, double seconds) {
        return PlayUntil([=] { return Scenes::Current() == scene; }, seconds);
    }

    // The player, and all that the load fetches and registers in its wake.
    bool HasAll() {
        auto player = MVManagers::MyPlayer();
        if (!player) return false;
        const Json& account = services->backend.world.ReadPlayer(player->player_id);
        return player->setFromGamesparks && SettingsLoad::IsUpToDate() &&
               !MVManagers::Backend().playerLoad->IsBehind() && MVSocial::setFromGameSparks &&
               MVAnnouncementsAndMessages::gotMessagesFromGameSparks && account["gameversions"].Size() > 0 &&
               account["pushToken"] != Json("") && Preferences::Has("playerdevice_" + player->player_id);
    }

    void ExpectArrival() {
        ASSERT_TRUE(PlayUntil("MVLobby", 300));
        EXPECT_TRUE(PlayUntil([this] { return HasAll(); }, 300));
        EXPECT_EQ(MVManagers::MyPlayer()->PlayerDisplayName(), "Robin");
        EXPECT_EQ(services->backend.world.store.Names("player-").size(), 1u);
    }

    std::optional<NewPlayersFolder> folder;
    std::optional<StandIns> services;
    Road road = Road::NewDevice;
    std::string playerId;
    double nextTap = 0;
    int timesAsked = 0;
};

class EveryRoadTest : public WayInTest, public testing::WithParamInterface<Road> {};

TEST_P(EveryRoadTest, LeadsToTheLoadedPlayer) {
    Start(GetParam());
    ExpectArrival();
    EXPECT_EQ(timesAsked, road == Road::NewDevice || road == Road::SocialLogin);
}

TEST_P(EveryRoadTest, DoesSoWhenEveryThirdRequestHasTrouble) {
    for (const char* trouble : {"throttle 1", "lose 1", "lose 1 answers"})
        for (int first : {0, 1, 2}) {
            SCOPED_TRACE(std::string(trouble) + " from request " + std::to_string(first));
            Start(GetParam());
            if (first == 0) Switches::Run(trouble);
            services->backend.onAnswer = [=, answers = 0](auto&&...) mutable {
                if (++answers % 3 == first && answers < 15) Switches::Run(trouble);
            };
            ExpectArrival();
        }
}

INSTANTIATE_TEST_SUITE_P(WayIn, EveryRoadTest,
                         testing::Values(Road::NewDevice, Road::KnownDevice, Road::Session,
                                         Road::SavedAccount, Road::GamesService, Road::SocialLogin),
                         [](auto& road) { return std::string(NameOf(road.param)); });

TEST_F(WayInTest, ALostNetworkDuringTheLoadOnlyDelaysIt) {
    for (int framesBefore = 0; framesBefore < 8; ++framesBefore) {
        SCOPED_TRACE(framesBefore);
        Start(Road::KnownDevice);
        ASSERT_TRUE(PlayUntil(MVGameSparksHandler::IsGameSparksAuthenticated, 10));
        Ref<MVSignin> screen = MVSignin::instance;
        Frames(framesBefore);
        services->SetOffline(true);
        PlayUntil([] { return false; }, 12);
        services->SetOffline(false);
        EXPECT_FALSE(PlayUntil([&] { return MVSignin::instance && MVSignin::instance != screen; }, 5));
        ExpectArrival();
        EXPECT_EQ(timesAsked, 0);
    }
}

TEST_F(WayInTest, EachVerdictOnTheVersionLeadsWhereItShould) {
    for (auto [verdict, scene] :
         {std::pair("uptodate", "MVLobby"), std::pair("unknown", "MVLobby"), std::pair("outdated", "MVLobby"),
          std::pair("kill", "MVPleaseUpdate"), std::pair("unavailable", "MVPleaseUpdate"),
          std::pair("lockout", "MVPleaseUpdate")})
        for (Road way : {Road::KnownDevice, Road::Session}) {
            SCOPED_TRACE(std::string(verdict) + ", " + std::string(NameOf(way)));
            Start(way);
            Switches::Run(std::string("version ") + verdict);
            EXPECT_TRUE(PlayUntil(scene, 10));
            EXPECT_FALSE(PlayUntil([=] { return Scenes::Current() != scene; }, 10));
            EXPECT_EQ(MVManagers::Backend().IsOnlineAndConnected(), Scenes::Current() == "MVLobby");
        }
}

TEST_F(WayInTest, ABannedPlayerGetsNoFurtherThanTheReason) {
    Start(Road::Session);
    Switches::Run("ban on Cheating");
    EXPECT_TRUE(PlayUntil("MVPleaseUpdate", 10));
    EXPECT_FALSE(PlayUntil([] { return Scenes::Current() != "MVPleaseUpdate"; }, 70));
    EXPECT_EQ(MVManagers::Backend().killSwitch->killswitchOutdated, KillSwitchState::BANNED);
}

}
