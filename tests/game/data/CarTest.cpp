#include "game/data/cars/UniCar.h"
#include "game/data/player/MVMissionsManager.h"
#include "tests/game/HubTest.h"

class CarTest : public HubTest {};

TEST_F(CarTest, PointsFollowTheScaling) {
    using Scaling = MetadataCollectionSettingsVehiclePerformanceStatScaling::Entries;
    Scaling scaling = {{50, 5}, {200, 10}};
    EXPECT_EQ(Car::ScaleStatByLevel(100, scaling, 3), 130);
    EXPECT_EQ(Car::ScaleStatByLevel(195, scaling, 9), 205);
    EXPECT_EQ(Car::ScaleStatByLevel(40, scaling, 3), 55);
    EXPECT_FLOAT_EQ(Car::GetHandling(561, 0), 100);
}

TEST_F(CarTest, SimilarCarsComeByLikeness) {
    auto car = AddCar("me", "pebble");
    auto other = AddCar("other", "shilver");
    std::vector<Ptr<Car>> same;
    for (int i = 0; i < 4; ++i) same.push_back(AddCar("same" + std::to_string(i), "pebble"));
    same[1]->carData->is_scraped = 1;
    EXPECT_EQ(Car::GetSimilarCars(car, 2), (std::vector{same[0], same[2]}));
    EXPECT_EQ(Car::GetSimilarCars(car, 0).size(), 1u);
    auto shown = Make<Car>(Make<CarData>(*car->carData)); // since then the cars were loaded anew
    EXPECT_EQ(Car::GetSimilarCars(shown, 2), (std::vector{same[0], same[2]}));
}

TEST_F(CarTest, TheBestCarOfATypeIsTheFavourite) {
    AddCar("high", "pebble")->carData->upgrade_2->current_level = 9;
    auto favourite = AddCar("favourite", "pebble");
    favourite->SetFav(true);
    EXPECT_EQ(Car::GetCarOfType("pebble"), favourite);
    EXPECT_FALSE(Car::GetCarOfType("shilver"));
}

TEST_F(CarTest, UpgradesNeedLevelThenPartsThenTools) {
    auto car = AddCar("car", "pebble");
    auto player = MVManagers::MyPlayer();
    car->carData->upgrade_2->parts_cost = 10;
    car->carData->upgrade_2->tools_cost = 50;
    EXPECT_EQ(car->CanUpgradeUp(), Car::UpgradeIssue::PARTS);
    player->parts_wallet = Json{{"pebble", 10}};
    EXPECT_EQ(car->CanUpgradeUp(), Car::UpgradeIssue::TOOLS);
    player->tools = 50;
    EXPECT_EQ(car->CanUpgradeUp(), Car::UpgradeIssue::NONE);
    car->carData->upgrade_2->current_level = 10;
    EXPECT_EQ(car->CanUpgradeUp(), Car::UpgradeIssue::MAXLEVEL);
}

TEST_F(CarTest, RecordsKeepTheirDefaults) {
    auto read = [](const char* text) { return Car::GetCarFromGSData(*Json::Parse(text)); };
    auto car = read(
        R"({"_id": {"$oid": "x"}, "UniqueCarKey": "pebble", "cooldown": null, "xp": {"firstTodayXP": 5}})");
    EXPECT_EQ(car->carData->gsID(), "x");
    EXPECT_EQ(car->carData->CooldownValue(), 0);
    EXPECT_EQ(car->GetSpeed(), -1);
    EXPECT_FALSE(car->IsFav());
    EXPECT_FALSE(read(R"({"iteration": "many"})"));
    BaseCarData reward;
    reward.UniqueCarKey = "pebble";
    Car::CompleteBaseCarData(reward);
    EXPECT_EQ(reward.MaxSpeed, reward.unicar()->PerformanceMaxspeed);
    EXPECT_EQ(reward.upgrade_2->current_level, 1);
}

TEST_F(CarTest, MissionsWaitRunAndEnd) {
    auto& missions = *Hub().mvMissionsManager;
    auto collection = Records::FromJson<MissionCollection>(*Json::Parse(R"({"playermissions": [
        {"_id": {"$oid": "a"}, "OpenTime": 300, "mission": {"Criteria": [{"Count": 3.0, "Car_ids": ["1", "2", "3"]}]}},
        {"isDaily": true, "mission": {"Criteria": [{"Count": 0}]}},
        {"_id": {"$oid": "b"}, "OpenTime": 100, "mission": {"Criteria": [{"Count": 1, "Car_ids": ["1", "2"]}]}},
        {"_id": {"$oid": "c"}, "OpenTime": 9000000000000, "mission": {"Criteria": []}}]})"));
    missions.SetMissions(collection);
    missions.SetMissions(Make<MissionCollection>());
    std::vector<std::pair<std::string, MissionState>> states;
    for (auto& mission : missions.GetMissions())
        states.emplace_back(mission->gsID(), mission->GetMissionState());
    EXPECT_EQ(states, (std::vector<std::pair<std::string, MissionState>>{{"daily", MissionState::ACTIVE},
                                                                         {"b", MissionState::ACTIVE},
                                                                         {"a", MissionState::DONE},
                                                                         {"c", MissionState::WAITING}}));
}
