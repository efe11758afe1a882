#include "tests/game/backend/RichPlayerTest.h"

#include "game/backend/actions/CarRequests.h"
#include "game/backend/actions/NewCarRequests.h"
#include "game/data/VehicleImageStoreRequest.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/VehicleScannerV2Response.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/data/player/MVXPHandler.h"

class CarRequestsTest : public RichPlayerTest {
protected:
    CarRequestsTest() {
        SignIn();
        Prepare();
    }

    static Ptr<Car> CarAt(size_t i) { return MVCarHandler::playerCarlist.at(i); }

    void Scan() {
        outcome.clear();
        Backend().newCars->AddCarToGameSparks(
            {.Plate = "AB 123", .Brand = "Hollbeck", .Model = "Box"}, Make<VehicleImageStoreRequest>(), "",
            [this](const Ptr<Car>& car, auto&&...) { outcome += car->carData->UniqueCarKey; },
            [this](auto&, auto&, const std::string& key) { outcome += key; });
    }

    std::string outcome;
};

TEST_F(CarRequestsTest, AScanTellsTheFirstReasonAgainstIt) {
    for (auto [errors, reason] :
         {std::pair(Json{{"GarageIsFull", true}, {"CarAlreadyAdded", true}}, "car_already_scanned"),
          std::pair(Json{{"NoScannerSlotAvailable", true}}, "out_of_power"),
          std::pair(Json{{"Anything", true}}, "scanner_error")}) {
        int asked = Requests("LogEventRequest_get_scanner_slots_2");
        services.backend.refusals.push_back(errors);
        Scan();
        Wait(1);
        EXPECT_EQ(outcome, reason);
        EXPECT_EQ(Requests("LogEventRequest_get_scanner_slots_2") - asked, outcome == "out_of_power");
    }
}

TEST_F(CarRequestsTest, TheProgressionOfAScanWaitsForItsXP) {
    auto shown = Player().driver_progression;
    Scan();
    ASSERT_TRUE(Wait([this] { return !outcome.empty(); }, 1));
    EXPECT_EQ(outcome, "haulo");
    EXPECT_TRUE(MVXPHandler::HasTempXP());
    EXPECT_EQ(Player().driver_progression, shown);
    EXPECT_EQ(Json(Backend().savedPlayerProgressionLevel->xp), Account()["xp"]);
}

TEST_F(CarRequestsTest, NineSecondsOfSilenceLetThePlayerLeaveAScan) {
    bool isSilent = false;
    Backend().newCars->onSilence.Add([&](bool set) { isSilent = set; });
    auto canLeave = [&] { return isSilent; };
    Switches::Run("throttle 3");
    Switches::Run("lose 1");
    Scan();
    EXPECT_FALSE(Wait(canLeave, 11)); // each repeat starts them anew
    EXPECT_TRUE(Wait(canLeave, 3));
    ASSERT_TRUE(Wait([this] { return !outcome.empty(); }, 30));
    EXPECT_FALSE(canLeave());
}

TEST_F(CarRequestsTest, AChangeReachesTheCarsThatWereLoadedMeanwhile) {
    Ptr<Car> car = CarAt(0);
    std::string id = car->carData->gsID();
    int level = car->carData->upgrade_2->current_level;
    float score = car->carData->performance.score;
    Backend().cars->GetCarList();
    Backend().cars->UpgradeCar(car, {1, 1, 1}, {}, {});
    Backend().cars->SetCarPlate(car, "PIP", {}, {});
    Backend().cars->SetCarNickname(car, "Pippa", {}, {});
    Wait(1);
    const CarData& listed = *Car::GetCarFromID(id)->carData;
    EXPECT_EQ(listed.upgrade_2->current_level, level + 1);
    EXPECT_EQ(listed.custom_plate + listed.nickname, "PIPPippa");
    EXPECT_GT(listed.performance.score, score);
}

TEST_F(CarRequestsTest, AReplacementEndsOnceTheNewItemIsOn) {
    using Items = std::vector<std::string>;
    std::vector<Items> told;
    Backend().cars->RemoveAccessoryFromCar(CarAt(1), "sticker_stripe_white", "color_red",
                                           [&](auto&) { told.push_back(CarAt(1)->carData->accessories); },
                                           {});
    Wait(1);
    EXPECT_EQ(told, std::vector<Items>(1, {"color_red"}));
}

TEST_F(CarRequestsTest, AnItemWhoseSuccessorIsRefusedExistsOnce) {
    auto& inventory = MVManagers::instance->mvPlayerinventory->playerInventory;
    int held = inventory["sticker_stripe_white"], failed = 0;
    Backend().cars->RemoveAccessoryFromCar(CarAt(1), "sticker_stripe_white", "roof_crown01", {},
                                           [&] { ++failed; });
    Wait(1);
    EXPECT_EQ(failed, 1);
    EXPECT_EQ(inventory["sticker_stripe_white"], held + 1);
    EXPECT_TRUE(CarAt(1)->carData->accessories.empty());
}

TEST_F(CarRequestsTest, ACarWhoseScrappingIsRefusedComesBack) {
    CarAt(0)->carData->is_scraped = 1; // as the screens do
    Switches::Run("refuse Nothing");
    Backend().cars->ScrapCar(CarAt(0), {});
    Wait(1);
    EXPECT_FALSE(CarAt(0)->IsScrapped());
    EXPECT_EQ(Backend().myPlayerStats->cars_scraped, 0);
}

TEST_F(CarRequestsTest, AnAnswerWithoutAPriceCostsTheUsualOneAtOnce) {
    services.backend.onAnswer = [](auto&, Json& answer) {
        if (answer.Has("scriptData")) answer["scriptData"].Remove("greensPrice");
    };
    std::vector<int> paid;
    auto note = [&] { paid.push_back(Riches - Player().greens); };
    Backend().cars->RemoveCooldownOnCar(CarAt(2), note, {});
    Backend().cars->BuyGarageSlots(3, note, {}, {});
    Wait(1);
    EXPECT_EQ(paid, (std::vector{20, 120}));
}
