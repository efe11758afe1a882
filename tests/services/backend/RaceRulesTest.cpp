#include "services/backend/rules/Progression.h"
#include "services/backend/rules/racing/RaceSchedule.h"
#include "tests/services/backend/RulesTest.h"

TEST_F(Rules, RacesThatOpenTogetherAreToldOnce) {
    pushed.clear();
    Hours(9);
    EXPECT_EQ(pushed, "update_player race_opened ");
}

TEST_F(Rules, ASpecialRaceIsToldToThoseWhoseListShowsIt) {
    std::string links;
    backend->onMessage.Add(
        [&](const PushedMessage& message) { links += TextOf(message.data, "deeplink") + " "; });
    backend->Change([](Call& call) { Progression::AddXp(call, 400); });
    Hours(1);
    EXPECT_EQ(links.find("flash"), links.npos) << "the rewards of the level that lists it still wait";
    Do("collect_driver_progression_all");
    Hours(24);
    EXPECT_NE(links.find("monster"), links.npos) << links;
}

TEST_F(Rules, RacesCloseRewardAndMoveThePlayersDivision) {
    Set("divisionPoints", 9.0);
    const std::string race = "race_city_sprint_1";
    Json answer = Do("racelist_participate_in_race", Run(race, 28.5));
    EXPECT_EQ(TextOf(answer, "ghost_url"), "ghost for " + race);
    EXPECT_EQ(TextOf(Do("racelist_participate_in_race", Run(race, 31)), "ghost_url"), "")
        << "not the best run";
    EXPECT_EQ(Whole(Account()["parts_wallet"], "ridgerun"), 4);
    Do("racelist_participate_in_race", Run(race, 31));
    EXPECT_EQ(Whole(Account()["parts_wallet"], "ridgerun"), 4) << "the same run, sent twice";

    pushed.clear();
    Hours(9); // two races end, of which one was entered
    EXPECT_EQ(pushed, "update_player races_closed ") << "two have opened, but one message is enough";
    Json list = Do("racelist_get")["data"];
    EXPECT_EQ(list.Size(), 5u);
    EXPECT_EQ(IdOf(list.Items().at(0)), race);
    EXPECT_EQ(Refused("racelist_participate_in_race", Run(race, 20)), "RaceIsClosed");
    EXPECT_EQ(Refused("racelist_participate_in_race", Run(race, 31)), "")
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

TEST_F(Rules, RacesListThePlayerByTheNewNameAndForgetADeletedOne) {
    Do("racelist_participate_in_race", Run("race_city_sprint_1", 28.5));
    Do("edit_player_details", {{"display_name", "Slow Robin"}, {"is_initial_display_name", 0}});
    std::string list = Do("racelist_get").ToText();
    EXPECT_NE(list.find("Slow Robin"), list.npos);
    const std::string robin = backend->UserId();
    Do("delete_player", {{"confirmation", content.configuration["deleteAccountConfirmation"]}});
    const std::string races = backend->world.store.Read("races").ToText();
    EXPECT_EQ(races.find(robin), races.npos);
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
