#include "services/backend/rules/Cars.h"
#include "services/backend/rules/Missions.h"
#include "services/backend/rules/Progression.h"
#include "services/backend/rules/people/SignIn.h"
#include "services/backend/rules/racing/RaceSchedule.h"
#include "tests/services/backend/BackendTest.h"
#include <set>

namespace {

// A player who has gone through the onboarding, with a car to drive.
class Rules : public BackendTest {
protected:
    Rules() {
        SignUp("Robin");
        Do("set_onboarding_car", {{"id", 0}});
        Do("skip_onboarding");
        car = IdOf(Account()["cars"].Items().at(0));
    }
    void SignUp(const std::string& name) { Ask("DeviceAuthenticationRequest", {{"displayName", name}}); }
    void Set(const char* key, const Json& value) {
        backend->Change([&](Call& call) { call.player[key] = value; });
    }
    std::string Scan(const std::string& plate, const std::string& make = "Lumora",
                     const std::string& model = "Pip") {
        Json answer = AskEvent("add_car_2", {{"plate", plate},
                                             {"brand", make},
                                             {"brand_c", 90},
                                             {"model", model},
                                             {"model_c", 90},
                                             {"color_name", "red"}});
        const Json& errors = std::as_const(answer)["error"];
        if (!errors.IsNull()) return errors.Members().at(0).first;
        const Json& streak = std::as_const(answer)["scriptData"]["data"]["daily_car_scan_streak"]["current"];
        return "streak " + std::to_string(*streak.Int64());
    }
    Json Run(const std::string& race, double time) {
        return {{"race_id", race},         {"car_id", car},        {"time", time},
                {"drift_percent", 0.0},    {"press_percent", 1.0}, {"obstacle_hits", "[]"},
                {"top_speed_reached", 150}};
    }

    std::string car;
};

TEST_F(Rules, RefuseWhatTheGameWouldNotOfferAndChangeNothing) {
    ExpectError("unknown event no_such_event");
    const Json points{{"HANDLING", 1}, {"TOP_SPEED", 1}, {"ACCELERATION", 1}};
    const std::string achievement = "546e8c59-79f6-49f0-befc-636ba1b47d75"; // races
    struct {
        const char* event;
        Json attributes;
        std::string refusal;
    } const cases[] = {
        {"no_such_event", {}, "InvalidRequest"},
        {"scrap_car_2", {{"car_id", 7}}, "InvalidRequest"},
        {"scrap_car_2", {}, "InvalidRequest"},
        {"scrap_car_2", {{"car_id", car}}, "LastCar"},
        {"upgrade_car_2", {{"car_id", car}, {"stats", points}}, "NotEnoughParts"},
        {"upgrade_car_2", {{"car_id", car}, {"stats", {{"HANDLING", 9}}}}, "InvalidRequest"},
        {"upgrade_car_2", {{"car_id", "somebody else's"}, {"stats", points}}, "UnknownCar"},
        {"buy_unicar", {{"unikey", "pebble"}, {"color", "FF0000"}}, "NotEnoughParts"},
        {"buy_unicar", {{"unikey", "pebble"}, {"color", "../../x"}}, "InvalidRequest"},
        {"buy_slots", {{"amount", 2}}, "NotEnoughGreens"},
        {"buy_slots", {{"amount", -5}}, "InvalidRequest"},
        {"add_accessory_to_car", {{"car_id", car}, {"accessory", "horn_gold01"}}, "NoSuchItem"},
        {"set_car_plate", {{"car_id", car}, {"plate", "NINE CHRS"}}, "PlateTooLong"},
        {"set_car_plate", {{"car_id", car}, {"plate", "ShIt"}}, "Profanity"},
        {"edit_player_details", {{"display_name", "nora vang"}, {"is_initial_display_name", 0}}, "NotUnique"},
        {"achievement_collect_goal",
         {{"achievement_id", achievement}, {"goal_id", "b426f560-25dc-4993-875e-6f7ad1398b59"}},
         "GoalNotReached"},
        {"achievement_frontend_parm_value",
         {{"parm", "RaceCompleted"}, {"parmvalue", 99}},
         "NotCountedByTheGame"},
        {"collect_driver_progression_step", {{"step", 1}, {"reward", 0}}, "NothingToClaim"},
        {"collect_onboarding_race_reward", {{"toolbox_id", 2}}, "AlreadyCollected"},
        {"racelist_participate_in_race", Run("no_race", 20), "NoRaceFound"},
        {"racelist_participate_in_race", Run("race_flash_4", 20), "RaceNotOpened"},
        {"racelist_participate_in_race", Run("race_city_sprint_1", -1), "InvalidRequest"},
        {"racelist_collect_reward", {{"race_id", "race_city_sprint_1"}}, "RaceNotClosed"},
        {"buy_daily_deal", {{"key", "rim02"}}, "NotOfferedToday"},
        {"can_buy_bundle", {{"bundle_key", "bundle_other"}}, "UnknownBundle"},
        {"view_ad", {{"ad_type", "remove_cooldown"}, {"id", ""}, {"gamesparks_id", car}}, "NotOnCooldown"},
        {"view_ad", {{"ad_type", "double_toolbox"}, {"id", ""}, {"gamesparks_id", ""}}, "NothingToDouble"},
        {"friendlist_request_friend", {{"player_uuid", "XXXX-XXXX-XXXX"}}, "CouldNotFindUUID"},
        {"friendlist_request_friend", {{"player_id", "player_nora"}}, "declinedCheck.status"},
        {"friendlist_accept_request", {{"request_id", "x"}}, "UnknownRequest"},
        {"friendlist_get_player", {{"player_id", "x"}}, "UnknownPlayer"},
        {"reset_driver_progression", {}, "OnlyForDebugPlayers"},
        {"delete_player", {{"confirmation", "yes"}}, "NotConfirmed"},
    };
    const std::string before = Account().ToText();
    for (auto& [event, attributes, refusal] : cases) {
        EXPECT_EQ(Refused(event, attributes), refusal) << event << attributes.ToText();
        EXPECT_EQ(Account().ToText(), before) << event;
    }
}

TEST_F(Rules, ACarCountsAsNicknamedOnceHoweverOftenItIsRenamed) {
    Set("achievementChanges", Json::List{});
    for (const char* name : {"Ann", "Bo", "", "Cy"})
        Do("set_car_nickname", {{"car_id", car}, {"nickname", name}});
    EXPECT_EQ(Account()["achievementChanges"].Items().at(0)["new_counter"].Int(), 1);
}

TEST_F(Rules, TheRoadTellsWhatWasDone) {
    auto secondsTo = [&](const Json& errors, int limit) {
        double start = Clock::RealSeconds();
        BackendRequest request("LogEventRequest");
        request.responseLimit = limit;
        request.data = {
            {"eventKey", "set_car_nickname"}, {"car_id", car}, {"nickname", std::to_string(start)}};
        EXPECT_EQ(Ask(request)["error"], errors);
        return std::pair(int(Clock::RealSeconds() - start),
                         TextOf(Account()["cars"].Items().at(0), "nickname") == std::to_string(start));
    };
    const Json timeout{{"error", "timeout"}};
    backend->toThrottle = 1;
    EXPECT_EQ(secondsTo({{"message", "Throttled"}}, 30000), std::pair(0, false));
    backend->toLose = 1;
    EXPECT_EQ(secondsTo(timeout, 10000), std::pair(10, false));
    backend->toLoseAnswer = 1;
    EXPECT_EQ(secondsTo(timeout, 1000), std::pair(1, true));
    EXPECT_EQ(secondsTo(Json(), 1000), std::pair(0, true));
    backend->disturbed["get_cars"].toLose = 1; // of other requests
    backend->disturbed["set_car_nickname"].delay = 2000;
    EXPECT_EQ(secondsTo(Json(), 10000), std::pair(2, true));

    backend->Disconnect();
    EXPECT_EQ(secondsTo(timeout, 30000), std::pair(0, false));
    int connections = 0, signIns = 0;
    backend->onAvailability.Add([&](bool isAvailable) { connections += isAvailable; });
    backend->onAuthentication.Add([&](auto&) { ++signIns; });
    backend->SetOffline(true);
    backend->Connect();
    Frames(5);
    backend->SetOffline(false);
    for (int i = 0; i < 3; ++i) backend->Connect();
    Frames(5);
    backend->Connect();
    Frames(5);
    EXPECT_EQ(std::pair(connections, signIns), std::pair(1, 1));
}

TEST_F(Rules, ScansUseChargesAndBuildAStreakOfDays) {
    EXPECT_EQ(Scan("A 1"), "streak 0");
    EXPECT_EQ(Scan("A 1"), "CarAlreadyAdded");
    EXPECT_EQ(Scan("A 2"), "streak 1");
    EXPECT_EQ(Scan("A 3"), "streak 1");
    EXPECT_EQ(Scan("A 4"), "streak 1");
    EXPECT_EQ(Scan("A 5"), "NoScannerSlotAvailable");
    // Two charges have to grow: 60 minutes at 2 greens each.
    EXPECT_EQ(Refused("recharge_scanner", {{"fully", 1}}), "NotEnoughGreens");
    backend->world.clockOffset += 30 * 60000;
    EXPECT_EQ(Whole(Do("recharge_scanner", {{"fully", 1}}), "greensPrice"), 60);
    EXPECT_EQ(Scan("A 5", "Nobody", "Knows"), "NoUnicarFound");
    std::string days;
    for (int day = 1; day < 8; ++day) {
        backend->world.clockOffset += day == 7 ? 2 * 86400000 : 86400000;
        Set("cars",
            Account()["cars"].Items().at(0).IsNull() ? Json() : Json::List{Account()["cars"].Items().at(0)});
        days += Scan("B " + std::to_string(day)).substr(7);
    }
    EXPECT_EQ(days, "1234010") << "after five days and after a gap it starts again";
}

TEST_F(Rules, ExperienceOpensRewardsOnce) {
    backend->Change([](Call& call) { Progression::AddXp(call, 99); });
    Json progression = Details()["scriptData"]["driver_progression"];
    EXPECT_EQ(progression["unclaimedSteps"].Size(), 2u);
    EXPECT_EQ(Whole(progression["progression"], "level"), 0);
    backend->Change([](Call& call) { Progression::AddXp(call, 1000000); });
    progression = Details()["scriptData"]["driver_progression"];
    EXPECT_EQ(Whole(progression["progression"], "level"), 99);
    EXPECT_EQ(Whole(progression, "xp"), Whole(progression["progression"], "total_xp"));
    EXPECT_EQ(progression["unclaimedLevelRewards"].Size(), 100u);

    mark = "first wish";
    Json claimed = Do("collect_driver_progression_level", {{"step", 4}, {"reward", 1}});
    EXPECT_EQ(claimed["rewards"].Items().at(0).ToText(),
              R"({"workshop":2,"unicarIDUnlock":20,"claimed":true,"stepID":4,"rewardID":1})");
    Json account = Account();
    EXPECT_EQ(Do("collect_driver_progression_level", {{"step", 4}, {"reward", 1}}), claimed);
    EXPECT_EQ(Account(), account) << "the answer was lost, and is told again";
    mark = "";
    EXPECT_EQ(Refused("collect_driver_progression_level", {{"step", 4}, {"reward", 1}}), "AlreadyClaimed");
    Json all = Do("collect_driver_progression_all")["data"];
    EXPECT_EQ(all["stepRewards"].Size(), 200u);
    EXPECT_EQ(Whole(Account(), "workshop_unlocks"), 100);
    EXPECT_EQ(Whole(Account(), "garage_slots"), 11);
    EXPECT_EQ(Do("collect_driver_progression_all")["data"]["levelRewards"].Size(), 0u);
}

TEST_F(Rules, RacesThatOpenTogetherAreToldOnce) {
    pushed.clear();
    Hours(9);
    EXPECT_EQ(pushed, "race_opened ");
}

TEST_F(Rules, RacesCloseRewardAndMoveThePlayersDivision) {
    Set("divisionPoints", 9.0);
    const std::string race = "race_city_sprint_1";
    Json answer = Do("racelist_participate_in_race", Run(race, 25.5));
    EXPECT_EQ(TextOf(answer, "ghost_url"), "ghost for " + race);
    EXPECT_EQ(TextOf(Do("racelist_participate_in_race", Run(race, 28)), "ghost_url"), "")
        << "not the best run";
    EXPECT_EQ(Whole(Account()["parts_wallet"], "ridgerun"), 4);
    Do("racelist_participate_in_race", Run(race, 28));
    EXPECT_EQ(Whole(Account()["parts_wallet"], "ridgerun"), 4) << "the same run, sent twice";

    pushed.clear();
    Hours(9); // two races end, of which one was entered
    EXPECT_EQ(pushed, "races_closed ") << "two have opened, but one message is enough";
    Json list = Do("racelist_get")["data"];
    EXPECT_EQ(list.Size(), 5u);
    EXPECT_EQ(IdOf(list.Items().at(0)), race);
    EXPECT_EQ(Refused("racelist_participate_in_race", Run(race, 20)), "RaceIsClosed");
    EXPECT_EQ(Refused("racelist_participate_in_race", Run(race, 28)), "")
        << "sent again, as the answer was lost";
    mark = "my prize";
    Json reward = Do("racelist_collect_reward", {{"race_id", race}});
    EXPECT_EQ(Whole(reward["reward"], "toolboxId"), 1);
    EXPECT_EQ(reward["score_differnce"].ToText(), R"({"diff":4,"new_player_rank":1,"start_points":9})");
    Json account = Account();
    EXPECT_EQ(Do("racelist_collect_reward", {{"race_id", race}}), reward) << "as the answer was lost";
    EXPECT_EQ(Account(), account) << "paid once";
    mark = "";
    EXPECT_EQ(Do("racelist_get")["data"].Size(), 4u);
}

TEST_F(Rules, RunsCountWhenTheyHaveStartedBeforeTheEnd) {
    auto minutes = [&](int64_t count) {
        backend->world.clockOffset = offset += count * Minute;
        Pass(1.1);
    };
    for (const char* kind : {"races", "specialRaces"})
        for (const Json& plan : content.races[kind].Items()) {
            if (plan.Has("needs")) continue;
            SCOPED_TRACE(TextOf(plan, "name"));
            Json race = RaceSchedule::MakeRace(backend->world, plan, backend->world.Now());
            race["end_time"] = backend->world.Now() + Minute;
            RaceSchedule::Open(backend->world, race);
            Do("racelist_start_participate", {{"race_id", IdOf(race)}, {"car_id", car}});
            minutes(2 + Whole(race, "laps")); // with a look around before the start
            EXPECT_EQ(Refused("racelist_participate_in_race", Run(IdOf(race), 30)), "");
            minutes(1);
            EXPECT_EQ(Refused("racelist_participate_in_race", Run(IdOf(race), 29)), "RaceIsClosed");
            minutes(10); // the car rests
        }
}

TEST_F(Rules, SpecialRacesAreListedOneAtATimeInTurn) {
    std::string turns;
    for (int hours : {2, 22, 2, 24, 24, 24, 24, 24 * 7}) {
        Hours(hours);
        Json list = Do("racelist_get")["data"];
        for (const Json& race : list.Items()) turns += TextOf(race, "special");
        turns += " ";
    }
    EXPECT_EQ(turns, "flash monster monster trailer marathon caravan flash trailer ");
}

TEST_F(Rules, QuickRacesPayTheFirstWinsOfADay) {
    std::string rewards;
    for (int win = 1; win <= 4; ++win) {
        Json race = Do("quickrace_get", {{"car_id", car}})["quickrace"];
        Json run = Run("", 5);
        run["opponent_id"] = IdOf(race);
        run["racetime"] = 5.0;
        for (int times = 0; times < 2; ++times) { // an answer may get lost
            Json answer = Do("quickrace_participate", run);
            EXPECT_EQ(Whole(answer["quickracedata"], "dailyQuickRacesWins"), win);
            if (times) rewards += answer["reward"].ToText();
        }
    }
    EXPECT_EQ(rewards, R"({"greens":5}{"tools":50}{"greens":10}null)");
    EXPECT_EQ(Whole(Account(), "greens"), 115);
    EXPECT_EQ(Whole(Account(), "tools"), 250);
}

TEST_F(Rules, AClockThatIsSetToAndFroBringsNoDayTwice) {
    Hours(24);
    Scan("A 1");
    auto gains = [&] { return std::pair(Whole(Account(), "xp"), Account()["missions"].Size()); };
    auto before = gains();
    Hours(-24);
    Hours(24);
    EXPECT_EQ(gains(), before);
    Hours(-24);
    Scan("A 2");
    EXPECT_EQ(gains(), before);
}

TEST_F(Rules, ChanceBringsOnlyItemsOfDivisionsThatAreReached) {
    Set("xp", 3000);
    Set("greens", 100000);
    const Json cabinet{{"shortCode", "toolcabinet_2"}, {"quantity", 1}, {"currencyShortCode", "greens"}};
    auto highestGroups = [&] {
        auto groupOf = [&](const Json& key) {
            return Whole(*FindBy(content.accessories["data"], "Key", key), "Group");
        };
        int64_t offered = 0, drawn = 0;
        for (int day = 0; day < 8; ++day, Hours(24)) {
            Json deals = Do("list_virtual_goods")["data"]["daily_deal"]["items"];
            for (const Json& deal : deals.Items()) offered = std::max(offered, groupOf(deal["key"]));
            Ask("BuyVirtualGoodsRequest", cabinet);
            Json items = Ask("ConsumeVirtualGoodRequest", cabinet)["scriptData"]["toolbox"]["accessories"];
            EXPECT_EQ(items.Size(), 3u);
            for (const Json& key : items.Items()) drawn = std::max(drawn, groupOf(key));
        }
        return std::pair(offered > 0, drawn > 0);
    };
    EXPECT_EQ(highestGroups(), std::pair(false, false));
    Set("divisionPoints", 100000);
    EXPECT_EQ(highestGroups(), std::pair(true, true));
}

TEST_F(Rules, ToolboxesBringNoPartsForCarsAtTheirTop) {
    Set("greens", 10000);
    Set("workshop_unlocks", 50);
    backend->Change([](Call& call) {
        for (const Json& type : call.Game().unicars["data"].Items())
            if (Whole(type, "Rarity") == 1)
                Cars::Add(call, Cars::Make(call, TextOf(type, "Uni_key"), "FF0000"));
        for (Json& car : call.player["cars"].EditItems()) car["upgrade_2"]["current_level"] = 10;
    });
    const Json cabinet{{"shortCode", "toolcabinet_0"}, {"quantity", 1}, {"currencyShortCode", "greens"}};
    for (int i = 0; i < 10; ++i) {
        Ask("BuyVirtualGoodsRequest", cabinet);
        Json toolbox = Ask("ConsumeVirtualGoodRequest", cabinet)["scriptData"]["toolbox"];
        EXPECT_GT(toolbox["car_parts"].Members().size(), 0u);
        for (auto& [type, parts] : toolbox["car_parts"].Members())
            EXPECT_GT(Whole(*content.FindUnicar(type), "Rarity"), 1) << type;
    }
}

TEST_F(Rules, TheShopChangesEveryDayAndForgetsNoPurchase) {
    auto offers = [&] {
        Json goods = Do("list_virtual_goods")["data"];
        return std::tuple(goods["daily_deal"]["items"].ToText(), goods["daily_deal"]["items"].Size(),
                          Whole(goods["tier"], "index"));
    };
    auto [first, count, tier] = offers();
    EXPECT_EQ(count, 1u);
    Set("xp", 3000);
    EXPECT_EQ(std::get<1>(offers()), 3u);
    EXPECT_NE(std::get<2>(offers()), tier);
    Set("greens", 1000);
    Json deal = Do("list_virtual_goods")["data"]["daily_deal"]["items"].Items().at(0);
    Json paid = Do("buy_daily_deal", {{"key", deal["key"]}});
    EXPECT_EQ(Whole(Account(), "greens"), 1000 - Whole(deal, "greens"));
    EXPECT_EQ(Refused("buy_daily_deal", {{"key", deal["key"]}}), "AlreadyBought");

    const Json starter{{"shortCode", "bundle_starter"}, {"quantity", 1}, {"currencyShortCode", "greens"}};
    int64_t tools = Whole(Account(), "tools");
    Ask("BuyVirtualGoodsRequest", starter); // its answer never reached the game
    EXPECT_EQ(Account()["virtualGoods"].Size(), 1u);
    Details();
    EXPECT_EQ(Account()["cars"].Size(), 2u);
    EXPECT_GT(Whole(Account(), "tools"), tools + 500);
    EXPECT_EQ(Ask("ConsumeVirtualGoodRequest", starter)["error"].ToText(), R"({"GoodNotHeld":true})");
    EXPECT_EQ(Ask("BuyVirtualGoodsRequest", starter)["error"].ToText(), R"({"AlreadyBought":true})");

    pushed.clear();
    Hours(24);
    EXPECT_NE(pushed.find("update_shop update_player"), std::string::npos);
    EXPECT_NE(std::get<0>(offers()), first);
    EXPECT_EQ(Account()["daily_deals_bought"].Size(), 0u);
}

TEST_F(Rules, MissionsAreReplacedWhenDoneOrSkipped) {
    auto mission = [&](const char* criterion) {
        for (const Json& entry : Account()["missions"].Items())
            if (entry["mission"]["Criteria"].Items().at(0).Has(criterion) && !Flag(entry, "isDaily"))
                return IdOf(entry);
        return std::string();
    };
    std::string any = mission("IsAnyCar"), color = mission("Color");
    EXPECT_EQ(
        Refused("mission_v2_complete_and_collect_reward", {{"playermission_id", any}, {"is_skipped", 0}}),
        "MissionNotDone");
    Json missions = Do("mission_v2_complete_and_collect_reward",
                       {{"playermission_id", color}, {"is_skipped", 1}})["new_missions"]["playermissions"];
    EXPECT_EQ(missions.Size(), 4u);
    EXPECT_EQ(Whole(Account(), "greens"), 60);
    for (const char* plate : {"A 1", "A 2", "A 3"}) Scan(plate);
    Json answer =
        Do("mission_v2_complete_and_collect_reward", {{"playermission_id", any}, {"is_skipped", 0}});
    EXPECT_EQ(Whole(answer["reward"], "toolboxId"), 1);
    int64_t waiting = 0;
    for (const Json& entry : Account()["missions"].Items())
        waiting += Whole(entry, "OpenTime") > backend->world.Now();
    EXPECT_EQ(waiting, 2);
}

// One in twenty, or a place would be held up for days.
TEST_F(Rules, MissionsAskForCarsThatOftenComeBy) {
    int64_t total = 0;
    for (const Json& type : content.seenCars.Items()) total += Whole(type, "weight");
    for (int i = 0; i < 200; ++i) {
        backend->Change(
            [&](Call& call) { Missions::Replace(call, IdOf(call.player["missions"].Items()[0]), call.now); });
        const Json mission = Account()["missions"].Items()[0]["mission"];
        for (const Json& criterion : mission["Criteria"].Items()) {
            int64_t fitting = 0;
            for (const Json& type : content.seenCars.Items())
                if (criterion.Has("Color") ||
                    Missions::Wants(content, criterion,
                                    {{"UniqueCarKey", type["unicar"]}, {"Brand", type["make"]}}, ""))
                    fitting += Whole(type, "weight");
            EXPECT_GT(fitting * 20, total) << criterion.ToText();
        }
    }
}

TEST_F(Rules, EachDayBringsAnotherDailyMission) {
    std::set<std::string> asked;
    size_t count = 0;
    for (const Json& plan : content.missions["missions"].Items()) count += Flag(plan, "daily");
    for (size_t day = 0; day < count; ++day) {
        Hours(24);
        asked.insert(TextOf((*FindBy(Account()["missions"], "isDaily", true))["mission"], "MissionId"));
    }
    EXPECT_EQ(asked.size(), count);
}

TEST_F(Rules, AnAcceptedChoiceIsRepliedToOnce) {
    auto messages = [&] { return Do("get_private_messages", {{"skip", 0}})["data"]; };
    auto choose = [&](int choice) {
        const Json inbox = messages();
        Do("set_private_message_choice",
           {{"private_message_id", IdOf(*FindBy(inbox, "choice", "sunday_drive"))},
            {"private_message_choice", choice}});
    };
    size_t before = messages().Size();
    choose(0);
    EXPECT_EQ(messages().Size(), before);
    for (int i = 0; i < 2; ++i) choose(1);
    EXPECT_EQ(messages().Size(), before + 1);
    EXPECT_EQ(TextOf(messages().Items().at(0), "name"), "Postcard from the coast");
}

TEST_F(Rules, LoginsLeadToTheirAccounts) {
    const std::string robin = backend->UserId();
    const Json link{{"accessToken", "sasha"}, {"errorOnSwitch", true}, {"doNotCreateNewPlayer", true}};
    EXPECT_FALSE(Ask("FacebookConnectRequest", link).Has("error"));
    EXPECT_EQ(Details()["externalIds"].ToText(), R"({"FB":"id of sasha"})");
    EXPECT_EQ(Ask("FacebookConnectRequest", {{"accessToken", ""}})["error"].Size(), 1u)
        << "a token that is none";

    // The account gets a password with its first recovery code.
    std::string code;
    backend->Change([&](Call& call) { code = SignIn::MakeRecoveryCode(call); });
    EXPECT_EQ(Account().ToText().find(code), std::string::npos) << "the code itself is not kept";
    backend->Reset();
    auto recover = [&] {
        return Ask("RegistrationRequest", {},
                   {{"action", "player_recovery"}, {"recoveryKey", code}})["error"];
    };
    recover();
    Json login = recover()["UserPass"]; // the first answer may have been lost
    EXPECT_TRUE(
        Ask("AuthenticationRequest", {{"userName", login["username"]}, {"password", "guess"}}).Has("error"));
    EXPECT_EQ(TextOf(Ask("AuthenticationRequest",
                         {{"userName", login["username"]}, {"password", login["password"]}}),
                     "userId"),
              robin);
    EXPECT_EQ(recover().ToText(), R"({"NoPlayerFound":true})") << "a code leads to one sign-in";

    // Somebody else on the same network, who then meets Robin's login.
    backend->Reset();
    EXPECT_EQ(
        Ask("GooglePlayConnectRequest", {{"code", "kim"}, {"doNotCreateNewPlayer", true}})["error"].ToText(),
        R"({"doNotCreateNewPlayer":true})");
    std::string kim = TextOf(Ask("GooglePlayConnectRequest", {{"code", "kim"}}), "userId");
    EXPECT_NE(kim, robin);
    Json refused = Ask("FacebookConnectRequest", link);
    EXPECT_EQ(TextOf(refused["switchSummary"], "userId"), robin);
    EXPECT_EQ(refused.ToText().find("private_password"), std::string::npos);
    EXPECT_EQ(backend->UserId(), kim);
    EXPECT_EQ(TextOf(Ask("FacebookConnectRequest", {{"accessToken", "sasha"}, {"switchIfPossible", true}}),
                     "userId"),
              robin);
    EXPECT_EQ(backend->UserId(), robin);

    Do("delete_player", {{"confirmation", content.configuration["deleteAccountConfirmation"]}});
    EXPECT_FALSE(backend->IsAuthenticated());
    Restart();
    EXPECT_FALSE(backend->IsAuthenticated());
    EXPECT_EQ(Ask("DeviceAuthenticationRequest", {}, {{"action", "errorOnNewPlayer"}})["error"].ToText(),
              R"({"PlayerExists":false})");
}

TEST_F(Rules, AccountsOfOneMachineBecomeFriends) {
    const std::string robin = backend->UserId();
    std::string uuid = TextOf(Account(), "uuid");
    Ask("GooglePlayConnectRequest", {{"code", "kim"}});
    backend->Reset();
    std::string kim = TextOf(Ask("GooglePlayConnectRequest", {{"code", "kim"}}), "userId");
    EXPECT_EQ(kim, robin) << "the login was linked";
    backend->Reset();
    kim = TextOf(Ask("GooglePlayConnectRequest", {{"code", "alex"}}), "userId");
    Do("friendlist_request_friend", {{"player_uuid", uuid}});
    std::string request = TextOf(Do("friendlist_get_list")["sendPending"].Items().at(0), "request_id");
    EXPECT_EQ(Refused("friendlist_accept_request", {{"request_id", request}}), "UnknownRequest")
        << "only the receiver may";
    Ask("DeviceAuthenticationRequest");
    EXPECT_EQ(backend->UserId(), robin);
    pushed.clear();
    Do("friendlist_accept_request", {{"request_id", request}});
    EXPECT_EQ(Do("friendlist_get_list")["friendsList"].Size(), 4u);
    EXPECT_EQ(pushed, "update_player ") << "an achievement moved";
    Do("friendlist_unfriend", {{"request_id", request}, {"player_id", kim}});
    EXPECT_EQ(Do("friendlist_get_list")["friendsList"].Size(), 3u);
}

}
