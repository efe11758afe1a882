#include "services/backend/rules/Missions.h"
#include "tests/services/backend/RulesTest.h"
#include <set>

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
    EXPECT_EQ(waiting, 1); // only the place of the one that was done
}

// One in twenty, or a place would be held up for days.
TEST_F(Rules, MissionsAskForCarsThatOftenComeBy) {
    int64_t total = 0;
    for (const Json& type : content.seenCars.Items()) total += Whole(type, "weight");
    for (int i = 0; i < 200; ++i) {
        backend->Change(
            [&](Call& call) { Missions::Replace(call, IdOf(call.player["missions"].Items()[0])); });
        const Json mission = Account()["missions"].Items()[0]["mission"];
        for (const Json& criterion : mission["Criteria"].Items()) {
            int64_t fitting = 0;
            for (const Json& type : content.seenCars.Items())
                if (criterion.Has("Color") ||
                    Missions::Wants(content, criterion,
                                    {{"UniqueCarKey", type["unicar"]}, {"Brand", type["make"]}}, ""))
                    fitting += Whole(type, "weight");
            EXPECT_GT(fitting * 20, total) << criterion.ToText();
            EXPECT_TRUE(!criterion.Has("Color") || criterion["Color"].IsWhole())
                << "Missions.cpp names no colour for a paint";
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
