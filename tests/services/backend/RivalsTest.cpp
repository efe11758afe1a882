#include "services/backend/rules/racing/Rivals.h"
#include "engine/files/Records.h"
#include "game/race/ghost/GhostChoice.h"
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/racing/Pace.h"
#include "services/backend/rules/racing/RaceBook.h"
#include "tests/services/backend/BackendTest.h"
#include <algorithm>

class RivalsTest : public BackendTest {
protected:
    RivalsTest() {
        Ask("DeviceAuthenticationRequest", {{"displayName", "Robin"}});
        Do("set_onboarding_car", {{"id", 0}});
        Do("skip_onboarding");
    }
    Json CarOf(const std::string& type, int level) {
        return Cars::Describe(content, {{"unicar", type}, {"level", level}}, type);
    }
    Json Sprint() { return *FindBy(Do("racelist_get")["data"], "name", "race_city_sprint"); }
    // The rivals' luck goes by the race's id.
    Json SprintWithLuck(int luck) {
        Json& entry = *RaceBook::FindEntry(backend->world, IdOf(Sprint()));
        entry["race"]["_id"] = AsId("race_" + std::to_string(luck));
        entry["division"] = -1; // they have yet to enter
        return Sprint();
    }
    // In some races, from the fastest on.
    std::vector<double> BestRivals() {
        std::vector<double> times;
        for (int luck = 0; luck < 25; ++luck)
            times.push_back(Rivals::ResultOf(SprintWithLuck(luck)["participants"].Items()[0]));
        std::ranges::sort(times);
        return times;
    }
    void SetPoints(double points) {
        backend->Change([&](Call& call) { call.player["divisionPoints"] = points; });
    }
    void Run(const Json& race, double time) {
        Do("racelist_participate_in_race", {{"race_id", IdOf(race)},
                                            {"car_id", IdOf(Account()["cars"][0])},
                                            {"time", time},
                                            {"drift_percent", 0.0},
                                            {"press_percent", 1.0},
                                            {"obstacle_hits", "[]"},
                                            {"top_speed_reached", 150}});
    }
};

TEST_F(RivalsTest, EveryCourseIsMeasuredForEveryCar) {
    for (const char* kind : {"races", "specialRaces"})
        for (const Json& plan : content.races[kind].Items())
            for (const Json& unicar : content.unicars["data"].Items())
                EXPECT_EQ(content.raceTimes[Pace::CourseName(Pace::CourseOf(plan))][TextOf(unicar, "Uni_key")]
                              .Size(),
                          4u)
                    << TextOf(plan, "name") << " " << TextOf(unicar, "Uni_key") << ": run tools/ghosts";
}

TEST_F(RivalsTest, HigherDivisionsTakeBetterCarsUntilThePlayerHasEntered) {
    auto winners = [&] {
        const double toBeat = BestRivals().front();
        std::string cars;
        for (auto [type, level] : {std::pair("ridgerun", 1), {"shilver", 10}, {"zenithra", 10}})
            if (Pace::OfCar(content, Sprint(), CarOf(type, level)) < toBeat) cars += type + std::string(" ");
        return cars;
    };
    EXPECT_EQ(winners(), "ridgerun shilver zenithra ");
    SetPoints(500);
    EXPECT_EQ(winners(), "zenithra ");
    auto usual = [&] { return BestRivals().at(12); };
    const double firstAtTheTop = usual();
    SetPoints(9999);
    EXPECT_NEAR(usual() / firstAtTheTop, 0.96, 0.005);
    EXPECT_EQ(winners(), "zenithra ") << "nobody could win";
    SetPoints(140);
    EXPECT_EQ(winners(), "shilver zenithra ");
    Run(Sprint(), 40);
    SetPoints(0);
    EXPECT_EQ(winners(), "shilver zenithra ");
}

TEST_F(RivalsTest, WhoeverComesNewToARaceIsNotLeftAlone) {
    GhostChoice choice;
    choice.pressPercentThreshold = float(content.Setting("race", "press_percent_ghost_threshold"));
    for (double points : {0, 140, 500})
        for (int luck = 0; luck < 25; ++luck) {
            SetPoints(points);
            auto race = Records::FromJson<MVRace>(SprintWithLuck(luck));
            float best = race->participants[0]->GetRaceTime(), rival = choice.Choose(*race)->GetRaceTime();
            EXPECT_GT(rival, best * 1.03f) << points << " " << luck;
            EXPECT_LT(rival, best * 1.11f) << points << " " << luck;
        }
}

TEST_F(RivalsTest, TheQuickOpponentIsALittleSlowerThanTheCarCanBe) {
    Json car = CarOf("apexa", 6);
    backend->Change([&](Call& call) { call.player["cars"].Add(car); });
    bool hasNight = false;
    for (int i = 0; i < 20; ++i) {
        const Json race = Do("quickrace_get", {{"car_id", "apexa"}})["quickrace"];
        EXPECT_NEAR(Real(race["participants"][0], "time") / Pace::OfCar(content, race, car), 1.08, 0.05);
        hasNight |= Whole(race, "track_variant") == 1;
    }
    EXPECT_TRUE(hasNight);
}

TEST_F(RivalsTest, AFriendWhoIsOvertakenComesBackOnce) {
    Json race;
    const Json* rival = nullptr;
    for (int luck = 0; luck < 100 && !rival; ++luck) {
        race = SprintWithLuck(luck);
        for (const Json& entrant : race["participants"].Items())
            if (Flag(entrant, "is_fb_friend")) rival = &entrant; // the last of them, so no other lies behind
    }
    ASSERT_TRUE(rival);
    auto resultOfFriend = [&] {
        return Rivals::ResultOf(*FindBy(Sprint()["participants"], "player_id", (*rival)["player_id"]));
    };
    Json& opened = (*RaceBook::FindEntry(backend->world, IdOf(race)))["race"];
    // Open for long enough to see that it happens once, and slow enough to be able to do it twice.
    opened["end_time"] = backend->world.Now() + 6 * Hour;
    Json& slow = *FindBy(opened["participants"], "player_id", (*rival)["player_id"]);
    slow["timeMultiplier"] = Real(slow, "timeMultiplier") * 0.8;
    double time = resultOfFriend() - 0.1;
    Run(race, time);
    pushed.clear();
    Hours(1);
    EXPECT_EQ(pushed, "update_player race_time_beaten ");
    EXPECT_LT(resultOfFriend(), time);
    Run(race, resultOfFriend() - 0.1);
    Hours(1);
    EXPECT_EQ(pushed, "update_player race_time_beaten update_player ");
}
