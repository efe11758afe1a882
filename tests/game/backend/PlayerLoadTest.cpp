#include "engine/core/text/Culture.h"
#include "game/backend/account/PlayerRegistration.h"
#include "game/backend/account/SavedSignIn.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/data/player/MVMissionsManager.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/data/player/MVXPHandler.h"
#include "game/ui/loading/MVSceneloader.h"
#include "tests/game/PlayerTest.h"

class PlayerLoadTest : public PlayerTest {};

TEST_F(PlayerLoadTest, EverybodyGetsWhatConcernsThem) {
    SignIn();
    Pass(2);
    const Json& account = services.backend.world.ReadPlayer(Player().player_id);
    EXPECT_EQ(Json(Player().greens), account["greens"]);
    EXPECT_EQ(Json(Player().tools), account["tools"]);
    EXPECT_EQ(MVManagers::instance->mvPlayerinventory->playerInventory.size(), account["inventory"].Size());
    EXPECT_EQ(MVManagers::instance->mvMissionsManager->GetMissions().size(), account["missions"].Size());
    EXPECT_EQ(Backend().myPlayerStats->player_id, Player().player_id);
    EXPECT_FALSE(Backend().playerLoad->IsBehind());
    EXPECT_EQ(Requests("LogEventRequest_player_device_add"), 1);
    EXPECT_EQ(Requests("LogEventRequest_add_game_version"), 1);
    int settings = Requests("LogEventRequest_get_settings");
    Backend().playerLoad->UpdatePlayerDetails();
    Pass(2);
    EXPECT_EQ(Requests("LogEventRequest_get_settings"), settings); // all is current
    EXPECT_EQ(Requests("LogEventRequest_add_game_version"), 1);
}

TEST_F(PlayerLoadTest, StaleCollectionsAreFetchedOneAfterTheOther) {
    SignIn();
    Pass(1);
    Json& versions = services.backend.world.settings["settings_backend"];
    for (const char* stale : {"Unicars", "Tracks"}) versions[stale]["Version"] = 1000;
    int unicars = Requests("LogEventRequest_get_unicars"), tracks = Requests("LogEventRequest_get_tracks"),
        toolboxes = Requests("LogEventRequest_get_toolboxes_content");
    Switches::Run("push update_settings");
    Pass(0.2);
    EXPECT_EQ(Requests("LogEventRequest_get_unicars"), unicars + 1);
    EXPECT_EQ(Requests("LogEventRequest_get_tracks"), tracks);
    Pass(0.4);
    EXPECT_EQ(Requests("LogEventRequest_get_tracks"), tracks + 1);
    EXPECT_EQ(Requests("LogEventRequest_get_toolboxes_content"), toolboxes);
}

TEST_F(PlayerLoadTest, UnreadableDocumentsChangeNothing) {
    SignIn();
    auto settings = Backend().settings;
    std::string name = Player().userName;
    services.backend.world.settings["settings"]["race"] = "nonsense";
    Switches::Run("push update_settings");
    services.backend.Change([](Call& call) { call.player["policies"] = "nonsense"; });
    Backend().playerLoad->UpdatePlayerDetails();
    Pass(2);
    EXPECT_EQ(Backend().settings, settings);
    EXPECT_EQ(SavedSignIn::SavedUsername(), name);
    EXPECT_GT(Player().greens, 0);
}

TEST_F(PlayerLoadTest, TheProgressionOnScreenWaitsForItsXP) {
    SignIn();
    auto shown = Player().driver_progression;
    MVXPHandler::AddTempXP(30, "race");
    services.backend.Change([](Call& call) { call.player["xp"] = 30; });
    Backend().playerLoad->UpdatePlayerDetails();
    Pass(1);
    EXPECT_EQ(Player().driver_progression, shown);
    EXPECT_EQ(shown->CurrentLevelXP(), 0);
    Backend().playerLoad->SetSavedPlayerProgression();
    EXPECT_NE(Player().driver_progression, shown);
    EXPECT_EQ(Player().driver_progression->CurrentLevelXP(), 30);
}

TEST_F(PlayerLoadTest, DisplayNamesTellWhatIsWrong) {
    SignIn();
    std::vector<std::string> results;
    auto rename = [&] {
        size_t before = results.size();
        Backend().registration->UpdatePlayerDisplayname(
            "Other", false, true, [&] { results.push_back(Player().PlayerDisplayName()); },
            [&](const std::string& error) { results.push_back(error); });
        WaitUntil([&] { return results.size() > before; });
    };
    Switches::Run("refuse Profanity");
    rename();
    rename();
    Switches::Run("offline");
    rename();
    Switches::Run("online");
    EXPECT_EQ(results, (std::vector<std::string>{"Profanity", "Other", ""}));
}

TEST_F(PlayerLoadTest, TakesATenthOfASecondAtMost) {
    SignIn();
    Backend().account->SignOut();
    Backend().signIn->CreateUserFromDevice("", {}, {}, false);
    ASSERT_TRUE(WaitUntil(Backend().IsGameSparksAuthenticated));
    double start = Clock::RealSeconds();
    ASSERT_TRUE(WaitUntil(IsLoaded));
    EXPECT_LT(Clock::RealSeconds() - start, 0.1);
}

TEST_F(PlayerLoadTest, AsksOnlyForWhatIsMissing) {
    std::vector<std::string> asked;
    services.backend.onAnswer = [&](const BackendRequest& request, auto&) {
        if (request.type != "AccountDetailsRequest") return;
        asked.emplace_back();
        for (std::string key : {"playerstats", "playerachievements", "playerfriends", "language"})
            if (request.scriptData.Has(key)) asked.back() += key + " ";
    };
    SignIn();
    Backend().playerLoad->UpdatePlayerDetails();
    Pass(1);
    Backend().account->SignOut();
    EXPECT_FALSE(MVManagers::instance->mvAchievementManager->LastSetPlayerAchievements);
    SignIn();
    EXPECT_EQ(asked, (std::vector<std::string>{"playerstats playerachievements playerfriends language ", "",
                                               "playerstats playerachievements playerfriends "}));
    services.backend.world.Player(Player().player_id)["devices"] = Json::MakeList();
    Backend().account->SignOut();
    SignIn("Another");
    EXPECT_EQ(asked.back(), asked.front());
}

TEST_F(PlayerLoadTest, ChangedPoliciesAreAskedForOnceTheSignUpIsLeft) {
    services.backend.world.settings["settings"]["policies"]["pp_lowest"] = 3;
    SignIn();
    EXPECT_TRUE(Messages().empty());
    MVSceneloader::instance->ForceLoadScene(SCENES::MVSettings);
    ASSERT_TRUE(WaitUntil([] { return !Messages().empty(); }, 5));
    auto text = [](const char* key) { return LocalizationManager::GetLozalizedString(key); };
    EXPECT_EQ(Messages().front().message, FillText(text("terms_updated"), text("privacy_policy")));
    Backend().playerLoad->UpdatePlayerDetails();
    Pass(2);
    EXPECT_EQ(Messages().size(), 1u);
    Messages().front().buttons[0].buttonAction();
    auto isShown = [](const char* name) { return Object::FindAnywhere(name) != nullptr; };
    EXPECT_TRUE(isShown("PrivacyText") && !isShown("TermsText"));
    EXPECT_TRUE(isShown("Accept")) << "there is no other way on";
}
