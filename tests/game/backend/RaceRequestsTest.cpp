#include "tests/game/backend/RichPlayerTest.h"

#include "game/backend/actions/CarRequests.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/MVRace.h"

class RaceRequestsTest : public RichPlayerTest {
protected:
    RaceRequestsTest() {
        SignIn();
        Prepare();
        car = MVCarHandler::playerCarlist.at(0);
        for (auto& entry : races.currentPlayerRaceList)
            if (!entry->is_closed && entry->special.empty() && race.empty()) race = entry->gsID();
    }

    RaceRequests& races = *Backend().races;
    Ptr<Car> car;
    std::string race;
};

TEST_F(RaceRequestsTest, AResultIsSentSixTimesAtMost) {
    std::string sending = "LogEventRequest_racelist_participate_in_race";
    int before = Requests(sending), failures = 0;
    services.backend.onAnswer = [](const BackendRequest& request, Json& answer) {
        if (request.data["eventKey"] == Json("racelist_participate_in_race"))
            answer = {{"error", {{"error", "timeout"}}}};
    };
    races.RaceList_ParticipateInRace(race, {.carID = car->carData->gsID(), .time = 30, .obstacleHits = "[]"},
                                     {}, [&] { ++failures; });
    Wait(60);
    EXPECT_EQ(Requests(sending) - before, 6);
    EXPECT_EQ(failures, 1);
}

TEST_F(RaceRequestsTest, CarsNeedARestEvenWhenTheStartIsRefused) {
    Switches::Run("clock 60"); // the device's clock is an hour late
    Reload();
    auto& cars = MVCarHandler::playerCarlist;
    Switches::Run("refuse RaceIsClosed");
    races.RaceList_StartParticipate(race, cars.at(1)->carData->gsID());
    races.RaceList_StartParticipate(race, "unknown");
    Wait(1);
    EXPECT_EQ(cars.at(0)->GetCooldownMinutes(), 0);
    EXPECT_NEAR(cars.at(1)->GetCooldownMinutes(), 10, 0.1);
}

TEST_F(RaceRequestsTest, ACarRestsFromTheFirstAnswerToItsStart) {
    Switches::Run("throttle 1");
    races.RaceList_StartParticipate(race, car->carData->gsID());
    Wait(0.5);
    EXPECT_TRUE(car->IsOnCooldown());
    Wait(1);
    EXPECT_GT(Account()["cars"][0]["cooldown"].Int64(), services.backend.world.Now());
}

TEST_F(RaceRequestsTest, AnOlderListBringsNoRaceBackWhosePrizeIsTaken) {
    std::string closed;
    for (auto& entry : races.currentPlayerRaceList)
        if (entry->is_closed) closed = entry->gsID();
    ASSERT_TRUE(races.GetRace(closed));
    races.Racelist_Get({}, {}, false);
    races.Racelist_CollectReward(closed, {}, {});
    races.RemoveRace(closed);
    Wait(1);
    EXPECT_FALSE(races.GetRace(closed));
}
