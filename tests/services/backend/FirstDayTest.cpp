#include "tests/services/backend/BackendTest.h"

namespace {

class FirstDay : public BackendTest {
protected:
    // Sends it until it is through, as the game does. After a lost answer it looks first whether the work was
    // done; what may come twice comes twice.
    Json Through(const BackendRequest& request, bool mayComeTwice) {
        for (bool isRepeated = false;;) {
            if (++count % 3 == 0) backend->toThrottle = disturbs;
            if (count % 5 == 0) backend->toLoseAnswer = disturbs;
            std::string before = Account().ToText();
            Json answer = Ask(request);
            const Json& errors = std::as_const(answer)["error"];
            if (errors["message"] == Json("Throttled")) {
                Pass(1);
                continue;
            }
            if (errors["error"] != Json("timeout")) {
                EXPECT_TRUE(errors.IsNull() || isRepeated || request.type == "RegistrationRequest")
                    << request.data.ToText() << errors.ToText();
                return answer;
            }
            if (!mayComeTwice && Account().ToText() != before) return answer;
            isRepeated = true;
        }
    }
    Json Send(const std::string& key, const Json& attributes = Json::MakeObject(), bool mayComeTwice = true) {
        BackendRequest request("LogEventRequest");
        request.data = {{"appver", 1}, {"eventKey", key}};
        for (auto& [name, value] : attributes.Members()) request.data[name] = value;
        return Through(request, mayComeTwice)["scriptData"];
    }
    // What the account must hold now, when no answer was lost on the way.
    void Holds(const char* step, int64_t greens, int64_t tools, int64_t xp) {
        if (disturbs) return;
        const Json account = Account();
        EXPECT_EQ(std::tuple(Whole(account, "greens"), Whole(account, "tools"), Whole(account, "xp")),
                  std::tuple(greens, tools, xp))
            << step;
        Restart();
        EXPECT_EQ(Account().ToText(), account.ToText()) << "after a restart behind " << step;
    }
    // All that does not hang on the minute.
    std::string Result() {
        const Json& account = Account();
        Json result = Json::MakeObject();
        for (const char* key : {"displayName", "greens", "tools", "slots", "xp", "parts_wallet", "inventory",
                                "plates", "virtualGoods", "unclaimedSteps", "unclaimedLevelRewards",
                                "onboarding_2", "stats", "divisionPoints", "garage_slots"})
            result[key] = account[key];
        for (const Json& car : account["cars"].Items())
            result["cars"].Add({{"type", car["UniqueCarKey"]},
                                {"stats", car["stats"]},
                                {"level", car["upgrade_2"]["current_level"]},
                                {"history", car["history"]}});
        for (const Json& achievement : account["achievements"].Items())
            result["counters"].Add(achievement["counter"]);
        for (const Json& entry : account["catalogue"].Items()) result["scans"].Add(entry["timesScanned"]);
        for (const Json& mission : account["missions"].Items()) {
            result["missions"].Add(mission["mission"]["MissionId"]);
            for (const Json& criterion : mission["mission"]["Criteria"].Items())
                result["missions"].Add(int64_t(criterion["Car_ids"].Size()));
        }
        for (const Json& entry : account["friends"].Items()) result["friends"].Add(entry["player_id"]);
        return result.ToText();
    }

    // A newcomer's first hours, as the game sends them.
    std::string Play() {
        SignUp();
        StartOut();
        LevelUp();
        Scan();
        Race();
        FulfilMissions();
        Buy();
        MeetFriends();
        return Result();
    }
    void SignUp();
    void StartOut();
    void LevelUp();
    void Scan();
    void Race();
    void FulfilMissions();
    void Buy();
    void MeetFriends();

    std::string car; // the chosen one
    int count = 0, disturbs = 0;
};

void FirstDay::SignUp() {
    BackendRequest question("RegistrationRequest");
    question.scriptData = {{"action", "check_version"}};
    EXPECT_TRUE(Flag(Through(question, true)["error"]["version"], "is_available_android"));
    BackendRequest signUp("DeviceAuthenticationRequest");
    signUp.data = {{"displayName", "Robin"}};
    Through(signUp, true);
    Through(BackendRequest("AccountDetailsRequest"), true);
    Send("get_settings");
    for (const char* collection : {"get_unicars", "get_tracks", "get_accessories", "get_achievements",
                                   "get_driver_progression", "get_toolboxes_content"})
        EXPECT_GT(Send(collection)["data"].Size(), 0u) << collection;
    EXPECT_TRUE(Send("get_settings_vehicleperformance")["data"].IsObject());
    Holds("a new account", 100, 200, 0);
}

void FirstDay::StartOut() {
    Send("set_onboarding_current_identifier", {{"current_identifier", "CHOOSEACAR"}});
    EXPECT_EQ(Send("get_onboarding_cars")["data"].Size(), 3u);
    Send("set_onboarding_current_identifier", {{"current_identifier", "FIRSTRACE"}});
    Send("set_onboarding_car", {{"id", 1}});
    Json cars = Send("get_cars")["data"];
    EXPECT_EQ(cars.Size(), 1u);
    car = IdOf(cars.Items().at(0));
    Send("participate_in_onboarding_race_2", {{"car_id", car}, {"add_cooldown", 0}}, false);
    Send("set_onboarding_current_identifier", {{"current_identifier", "SECONDRACE"}});
    Send("participate_in_onboarding_race_2", {{"car_id", car}, {"add_cooldown", 0}}, false);
    Send("set_onboarding_current_identifier", {{"current_identifier", "DONE"}});
    Holds("the scripted races", 100, 250, 0);
    EXPECT_EQ(Whole(Account()["parts_wallet"], "sprocket"), 12);
    EXPECT_EQ(Whole(Account()["cars"].Items().at(0)["history"], "races_driven"), 2);
}

void FirstDay::LevelUp() {
    Send("upgrade_car_2",
         {{"car_id", car}, {"stats", {{"HANDLING", 1}, {"TOP_SPEED", 2}, {"ACCELERATION", 0}}}}, false);
    Holds("a level-up", 100, 200, 0);
    EXPECT_EQ(Whole(Account()["parts_wallet"], "sprocket"), 2);
}

void FirstDay::Scan() {
    auto scan = [&](const char* plate, const char* make, const char* model) {
        return Send("add_car_2", {{"plate", plate},
                                  {"brand", make},
                                  {"brand_c", 90},
                                  {"model", model},
                                  {"model_c", 90},
                                  {"color", "FF0000"},
                                  {"color_name", "red"}});
    };
    scan("AB 123", "Lumora", "Pip");
    Holds("the first scan", 100, 200, 50 + 25);
    scan("AB 124", "lumora", "pip");
    scan("AB 125", "Ostrand", "DOT");
    Holds("three scans", 100, 200, 50 + 25);
    EXPECT_EQ(Account()["cars"].Size(), 4u);

    // The two steps of the first level give tools and greens.
    Send("collect_driver_progression_step", {{"step", 1}, {"reward", 0}});
    Send("collect_driver_progression_all");
    Holds("driver rewards", 102, 220, 75);
}

void FirstDay::Race() {
    std::string race = IdOf(Send("racelist_get")["data"].Items().at(0));
    Send("racelist_start_participate", {{"race_id", race}, {"car_id", car}}, false);
    for (double time : {20.5, 20.25})
        Send("racelist_participate_in_race",
             {{"race_id", race},
              {"car_id", car},
              {"time", time},
              {"drift_percent", 0.1},
              {"press_percent", 0.9},
              {"obstacle_hits", R"([{"obstacleType":"TrafficCone","amount":2}])"},
              {"top_speed_reached", 160}});
    Holds("two runs", 102, 220, 95);
    EXPECT_EQ(Whole(Account()["parts_wallet"], "sprocket"), 6);
    Hours(7);
    Send("racelist_collect_reward", {{"race_id", race}});
    EXPECT_EQ(Real(Account(), "divisionPoints"), 4);
}

void FirstDay::FulfilMissions() {
    const Json missions = Account()["missions"];
    for (const Json& mission : missions.Items())
        if (mission["mission"]["Criteria"].Items().at(0)["Car_ids"].Size() == 3)
            Send("mission_v2_complete_and_collect_reward",
                 {{"playermission_id", IdOf(mission)}, {"is_skipped", 0}});
    EXPECT_EQ(Whole(Account()["stats"], "missions_completed"), 1);
}

void FirstDay::Buy() {
    int64_t greens = Whole(Account(), "greens"), tools = Whole(Account(), "tools");
    BackendRequest purchase("BuyVirtualGoodsRequest"), consumption("ConsumeVirtualGoodRequest");
    purchase.data = {{"shortCode", "tools_x500"}, {"quantity", 1}, {"currencyShortCode", "greens"}};
    consumption.data = {{"shortCode", "tools_x500"}, {"quantity", 1}};
    Through(purchase, false);
    Through(consumption, true);
    Holds("a purchase", greens - 50, tools + 500, 95);
}

void FirstDay::MeetFriends() {
    int64_t greens = Whole(Account(), "greens"), tools = Whole(Account(), "tools");
    Send("friendlist_request_friend", {{"player_uuid", "NSFK-2C6P-9RYD"}});
    Hours(1);
    EXPECT_EQ(Account()["friends"].Size(), 4u);

    const Json messages = Send("get_private_messages", {{"skip", 0}})["data"];
    for (const Json& message : messages.Items())
        if (message.Has("generic_reward"))
            Send("collect_private_message_reward", {{"private_message_id", IdOf(message)}});
    Holds("an inbox reward", greens + 20, tools, 95);
}

TEST_F(FirstDay, EndsInTheSameAccountWhateverTheRoadDoes) {
    std::string result = Play();
    Begin();
    disturbs = 1;
    EXPECT_EQ(Play(), result);
}

}
