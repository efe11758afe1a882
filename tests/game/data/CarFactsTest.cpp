#include "game/core/MVTimeHandler.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/Car.h"
#include "tests/game/PlayerTest.h"

using CarFactsTest = PlayerTest;

TEST_F(CarFactsTest, OnlyWhatIsKnownIsTold) {
    SignIn();
    Car car(Make<CarData>());
    EXPECT_EQ(Car::GenerateInformationString(car), "");
    car.carData->Weight = 900;
    car.carData->EngineCylinders = 0;
    car.carData->EnginePoweredBy = "Petrol";
    car.carData->EngineFuelConsumption = 12.5f;
    EXPECT_EQ(Car::GenerateInformationString(car),
              "Weight: 900 kg\nFuel: Petrol\nGoes 12.5 km on a litre \n");
    car.carData->EnginePoweredBy = "Electricity";
    car.carData->Brand = "Volta";
    car.carData->Model = "One";
    MVManagers::Settings()->scanner_slots.show_what_car_was = true;
    EXPECT_EQ(Car::GenerateInformationString(car), "Weight: 900 kg\nElectric\nSpotted as: Volta One\n");
}

TEST(MinutesAndSeconds, HoursAreDroppedAndThePastIsZero) {
    EXPECT_EQ(MVTimeHandler::SecondMinuteFormat(TimeSpan::FromSeconds(3907)), "05:07");
    EXPECT_EQ(MVTimeHandler::SecondMinuteFormat(TimeSpan::FromSeconds(-70), false), "00 00");
}
