#include "tests/services/backend/RulesTest.h"
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/Progression.h"
#include "services/backend/rules/Rewards.h"
#include <map>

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

TEST_F(Rules, AProfileHasTheFavouritesInTheOrderOfTheirChoice) {
    std::string gift;
    backend->Change([&](Call& call) { gift = IdOf(Cars::Add(call, Cars::Make(call, "gramps", "FF0000"))); });
    for (auto& id : {gift, car}) {
        Do("set_car_favorite", {{"car_id", id}, {"is_favorite", 1}});
        Pass(1);
    }
    auto first = [&] {
        Json profile = Do("friendlist_get_player", {{"player_id", backend->UserId()}});
        return IdOf(profile["carList"].Items().at(0));
    };
    EXPECT_EQ(first(), gift);
    Do("set_car_favorite", {{"car_id", gift}, {"is_favorite", 0}});
    EXPECT_EQ(first(), car);
}

TEST_F(Rules, AProfileTellsHowOftenTheOwnerHasScannedACar) {
    for (const char* plate : {"AB 1", "AB 2"}) Scan(plate);
    Do("set_car_favorite", {{"car_id", IdOf(Account()["cars"].Items().back())}, {"is_favorite", 1}});
    Json profile = Do("friendlist_get_player", {{"player_id", backend->UserId()}});
    EXPECT_EQ(Whole(profile["carList"].Items().at(0), "historyTotalAmount"), 2);
}

TEST_F(Rules, EveryScrappedCarMakesRoomEvenAPrizeThatTookNone) {
    auto free = [&] {
        Json details = Details()["scriptData"];
        return Whole(details, "carsTotal") - Whole(details, "cars");
    };
    Set("slots", -9);
    std::string prize;
    backend->Change(
        [&](Call& call) { prize = IdOf(Rewards::Grant(call, {{"unicarKey", "gramps"}})["unicar"]); });
    EXPECT_EQ(free(), 0);
    Do("scrap_car_2", {{"car_id", prize}});
    EXPECT_EQ(free(), 1);
}

TEST_F(Rules, AScrappedCarGivesBackHalfOfWhatItsLevelsCost) {
    const std::string type = TextOf(Account()["cars"].Items().at(0), "UniqueCarKey");
    Set("tools", 10000);
    Set("parts_wallet", {{type, 1000}});
    backend->Change([](Call& call) { Cars::Add(call, Cars::Make(call, "gramps", "FF0000")); });
    auto owned = [&] {
        Json account = Account();
        return std::pair(Whole(account, "tools"), Whole(account["parts_wallet"], type));
    };
    auto rich = owned();
    for (int level = 1; level < 4; ++level)
        Do("upgrade_car_2",
           {{"car_id", car}, {"stats", {{"HANDLING", 1}, {"TOP_SPEED", 1}, {"ACCELERATION", 1}}}});
    auto poor = owned();
    Do("scrap_car_2", {{"car_id", car}});
    EXPECT_EQ(owned(), std::pair((rich.first + poor.first) / 2, (rich.second + poor.second) / 2));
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
    // Four charges have to grow: 60 minutes at 2 greens each.
    EXPECT_EQ(Refused("recharge_scanner", {{"fully", 1}}), "NotEnoughGreens");
    backend->world.clockOffset += 30 * 60000;
    EXPECT_EQ(Whole(Do("recharge_scanner", {{"fully", 1}}), "greensPrice"), 60);
    EXPECT_EQ(Scan("A 5", "Nobody", "Knows"), "NoUnicarFound");
    std::string days, bonuses;
    for (int day = 1; day < 8; ++day) {
        backend->world.clockOffset += day == 7 ? 2 * 86400000 : 86400000;
        Set("cars",
            Account()["cars"].Items().at(0).IsNull() ? Json() : Json::List{Account()["cars"].Items().at(0)});
        days += Scan("B " + std::to_string(day)).substr(7);
        bonuses += Account()["cars"].Items().back()["xp"]["firstTodayXP"].ToText() + " ";
    }
    EXPECT_EQ(days, "1234010") << "after five days and after a gap it starts again";
    EXPECT_EQ(bonuses, "50 50 50 100 50 50 50 ") << "the fifth day brings more";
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

TEST_F(Rules, ToolboxesSurpriseWithRarerItemsAndCabinetsHoldWhatTheShopTells) {
    Set("divisionPoints", 100000);
    auto rarityIn = [&](Json box) {
        return Whole(*FindBy(content.accessories["data"], "Key", box["accessories"].Items().at(0)), "Rarity");
    };
    std::map<int64_t, int> surprises;
    backend->Change([&](Call& call) {
        for (int i = 0; i < 3000; ++i) ++surprises[rarityIn(Rewards::OpenToolbox(call, 3))];
        for (int i = 0; i < 20; ++i) EXPECT_EQ(rarityIn(Rewards::OpenCabinet(call, 0)), 1);
    });
    for (int rarity = 2; rarity < 6; ++rarity) EXPECT_GT(surprises[rarity], surprises[rarity + 1]) << rarity;
    EXPECT_GT(surprises[6], 0);
}

TEST_F(Rules, NeitherToolboxesNorTheShopHavePartsForCarsAtTheirTop) {
    Set("greens", 10000);
    Set("workshop_unlocks", 50);
    backend->Change([](Call& call) {
        for (const Json& type : call.Game().unicars["data"].Items())
            if (Whole(type, "Rarity") == 1)
                Cars::Add(call, Cars::Make(call, TextOf(type, "Uni_key"), "FF0000"));
        Json& cars = call.player["cars"];
        for (Json& car : cars.EditItems()) car["upgrade_2"]["current_level"] = 10;
        cars.EditItems().pop_back(); // a type that was scrapped can't be built again
    });
    const Json cabinet{{"shortCode", "toolcabinet_0"}, {"quantity", 1}, {"currencyShortCode", "greens"}};
    for (int i = 0; i < 10; ++i) {
        Ask("BuyVirtualGoodsRequest", cabinet);
        Json toolbox = Ask("ConsumeVirtualGoodRequest", cabinet)["scriptData"]["toolbox"];
        int64_t total = 0;
        for (auto& [type, parts] : toolbox["car_parts"].Members()) {
            EXPECT_GT(Whole(*content.FindUnicar(type), "Rarity"), 1) << type;
            total += *parts.Int();
        }
        EXPECT_EQ(total, 15) << "also when two rarities come to the same type";
    }
    Set("xp", 3000);
    Json goods = Do("list_virtual_goods")["data"];
    auto offers = [&] { return goods["daily_parts"]["items"].Items(); };
    for (int day = 0; day < 24; ++day, goods = Do("list_virtual_goods")["data"]) {
        EXPECT_EQ(offers().size(), 3u);
        for (const Json& offer : offers())
            EXPECT_GT(Whole(*content.FindUnicar(TextOf(offer, "uni_key")), "Rarity"), 1);
        Hours(24);
    }
    backend->Change([&](Call& call) {
        Json car = Cars::Make(call, TextOf(offers().at(0), "uni_key"), "FF0000");
        car["upgrade_2"]["current_level"] = 10;
        Cars::Add(call, car);
    });
    EXPECT_NE(Do("list_virtual_goods")["data"]["tier"], goods["tier"]) << "the old card would stay";
}

TEST_F(Rules, AHallThatOpensBringsPartsForItsCars) {
    auto areBrought = [&](const std::string& type) {
        int toolboxes = 0;
        backend->Change([&](Call& call) {
            for (int i = 0; i < 40; ++i)
                for (int id : {1, 3}) toolboxes += Rewards::OpenToolbox(call, id)["car_parts"].Has(type);
        });
        return toolboxes > 0;
    };
    EXPECT_FALSE(areBrought("ridgerun"));
    for (const Json& type : content.unicars["data"].Items()) {
        Set("workshop_unlocks", Whole(type, "Index") / 10 * 10 + 10);
        EXPECT_TRUE(areBrought(TextOf(type, "Uni_key"))) << type.ToText();
    }
}

TEST_F(Rules, AllPartsAreForTheOnlyCarThatCanUseThem) {
    Set("greens", 10000);
    Set("workshop_unlocks", 50);
    const Json cabinet{{"shortCode", "toolcabinet_0"}, {"quantity", 1}, {"currencyShortCode", "greens"}};
    for (const std::string last : {"pebble", "haulo", "zenithra"}) { // common, behind a locked hall, supreme
        backend->Change([&](Call& call) {
            call.player["cars"] = Json::MakeList();
            for (const Json& type : call.Game().unicars["data"].Items()) {
                Json car = Cars::Make(call, TextOf(type, "Uni_key"), "FF0000");
                if (car["UniqueCarKey"] != Json(last)) car["upgrade_2"]["current_level"] = 10;
                Cars::Add(call, car);
            }
        });
        Ask("BuyVirtualGoodsRequest", cabinet);
        Json toolbox = Ask("ConsumeVirtualGoodRequest", cabinet)["scriptData"]["toolbox"];
        EXPECT_EQ(toolbox["car_parts"].ToText(), "{\"" + last + "\":15}");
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
