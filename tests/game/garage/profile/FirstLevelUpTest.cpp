#include "game/data/races/MVOnboarding.h"
#include "game/garage/list/MVCarlist.h"
#include "game/garage/widgets/LevelCircle.h"
#include "game/ui/TooltipsHandler.h"
#include "tests/game/garage/profile/ShownCarTest.h"

class FirstLevelUpTest : public ShownCarTest {
protected:
    static bool IsHinted(const char* key) {
        auto& tips = *MVMessage::instance->tooltipsHandler;
        return tips.IsShowingTip() &&
               tips.ToolTipParentRT().GetInChildren<Text>()->GetText() == Localized(key);
    }
};

TEST_F(FirstLevelUpTest, HintsLeadFromTheCarScreenThroughTheLevelUp) {
    MVOnboarding::ResetOnboardingTooltips();
    Ptr<Car> car = MVCarHandler::playerCarlist.at(0);
    EXPECT_EQ(car->carData->upgrade_2->parts_cost, LevelCircle::FirstCost);
    services.backend.Change([&](Call& call) {
        call.player["parts_wallet"][car->carData->unicar()->Uni_key] = car->carData->upgrade_2->parts_cost;
    });
    Reload();
    MVCarlist::showUpgradeCar = car->carData->gsID();
    Open(SCENES::MVCarList);
    Pass(1.5);
    SavePicture("first_0");
    EXPECT_TRUE(IsHinted("onboarding_upgrade2"));
    Tap("LevelUp", 1.6);
    SavePicture("first_1");
    EXPECT_TRUE(IsHinted("onboarding_upgrade3"));
    for (const char* button : {"AddTopSpeed", "AddHandling", "AddAcceleration", "Upgrade"}) Tap(button);
    for (int i = 2; i < 7; ++i) {
        Pass(i == 2 || i == 5 ? 2.4 : 1);
        SavePicture("first_" + std::to_string(i));
    }
    Tap("CloseLevelUp", 1.6);
    SavePicture("first_7");
    EXPECT_TRUE(IsHinted("onboarding_upgrade4"));
    EXPECT_EQ(Words("CarLevel"), "2");
}
