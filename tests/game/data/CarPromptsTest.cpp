#include "game/core/localization/LocalizationManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/shell/lobby/MVLobby.h"
#include "game/ui/MVMessage.h"
#include "tests/game/PlayerTest.h"

class CarPromptsTest : public PlayerTest {
protected:
    CarPromptsTest() {
        SignIn();
        MVMessage::canShowPlayerMessages = true;
        MVCarHandler::playerCarlist.clear();
    }
    Ptr<Car> AddCar(const std::string& id) {
        auto data = Make<CarData>();
        data->SetGsID(id);
        data->upgrade_2->tools_on_scrap = 12;
        MVCarHandler::playerCarlist.push_back(Make<Car>(data));
        return MVCarHandler::playerCarlist.back();
    }
    // Of the message on screen, which then closes.
    void Press(size_t button) {
        Pass(0.2);
        MVMessage::instance->HideMessage(Messages().at(0).buttons.at(button).buttonAction);
        Pass(0.2);
    }
};

TEST_F(CarPromptsTest, TheLastCarCannotBeScrapped) {
    std::string answer;
    auto car = AddCar("a");
    Car::AskScrapCar(car, [&] { answer += "yes"; }, [&] { answer += "no"; });
    EXPECT_EQ(Messages().at(0).message, LocalizationManager::GetLozalizedString("cannot_scrap"));
    Press(0);
    AddCar("b");
    Car::AskScrapCar(car, [&] { answer += "yes"; }, [&] { answer += "no"; });
    EXPECT_NE(Messages().at(0).message.find("<sprite index=11>12"), std::string::npos);
    EXPECT_EQ(MVManagers::instance->mvCarhandler->currentCar, car);
    Press(0);
    EXPECT_EQ(answer, "yes");
}

TEST_F(CarPromptsTest, ACooldownIsPaidOnlyByWhoCan) {
    auto car = AddCar("a");
    car->carData->cooldown = (Backend().GetCurrentTime() + TimeSpan::FromMinutes(5)).ToEpoch();
    int price = MVManagers::Settings()->monetization.GetPriceForMinutes(5);
    int paid = 0;
    for (int greens : {price, price - 1}) {
        Player().greens = greens;
        Car::AskRemoveCooldown(car, false, {.yes = [&] { ++paid; }});
        EXPECT_TRUE(Messages().at(0).forceMessage);
        Press(0);
        EXPECT_EQ(paid, 1);
    }
    car->carData->cooldown = 1000; // long over
    Car::AskRemoveCooldown(car, false, {});
    EXPECT_EQ(Messages().at(0).buttons.at(0).buttonText, "<sprite index=10>0");
}

TEST_F(CarPromptsTest, ACarWhoseBreakHasEndedMeanwhileIsReady) {
    std::optional<bool> isReady;
    Switches::Run("refuse NotOnCooldown for remove_car_cooldown");
    Car::RemoveCooldown(AddCar("a"), false, [&](bool isRemoved) { isReady = isRemoved; });
    Pass(1);
    EXPECT_EQ(isReady, true);
}

TEST_F(CarPromptsTest, WithoutAShopNobodyIsAskedToExtendTheGarage) {
    for (bool hasShop : {false, true}) {
        MVManagers::Settings()->general_settings.enable_shop = hasShop;
        Car::AskExtentGarage({});
        EXPECT_EQ(Messages().size(), size_t(hasShop));
    }
}
