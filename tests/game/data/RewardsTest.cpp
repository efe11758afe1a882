#include "engine/core/text/Culture.h"
#include "engine/files/Records.h"
#include "game/backend/actions/ShopRecords.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GenericReward.h"
#include "game/data/ToolboxContentAmount.h"
#include "game/ui/MVResources.h"
#include "tests/game/GameTest.h"

class RewardsTest : public GameTest {};

TEST_F(RewardsTest, SayWhatTheyAre) {
    auto localized = [](const char* key, auto... values) {
        return FillText(LocalizationManager::GetLozalizedString(key), values...);
    };
    struct Case {
        Json reward;
        int parts;
        std::string text;
    };
    for (const Case& expected : {
             Case{{{"greens", 50}, {"tools", 10}}, 2, localized("x_greens", 50)},
             Case{{{"tools", 0}}, 1, localized("x_tools", 0)},
             Case{{{"xp", 5}}, 0, ""},
             Case{{{"accessoryKey", "unknown"}, {"greens", 1}}, 2, ""},
         }) {
        auto reward = Records::FromJson<GenericReward>(expected.reward);
        EXPECT_EQ(reward->AmountOfRewards(), expected.parts);
        EXPECT_EQ(MVResources::GetRewardString(*reward), expected.text);
    }
    auto car = Records::FromJson<GenericReward>({{"unicarKey", "pebble"}, {"greens", 50}});
    EXPECT_NE(MVResources::GetRewardString(*car).find("Pebble"), std::string::npos)
        << MVResources::GetRewardString(*car);
    EXPECT_EQ(car->ToToolboxContent()->specificUnicars.at(0)->UniqueCarKey, "pebble");
    auto xp = Records::FromJson<GenericReward>({{"xp", 5}})->ToToolboxContent();
    EXPECT_EQ(xp->xp->max, 5);
    EXPECT_EQ(xp->greens->max, 0);
}

TEST_F(RewardsTest, ShowAmountsAsRanges) {
    EXPECT_EQ(MinMax(5, 5, -1).AmountXString(), "x5");
    EXPECT_EQ(MinMax(5, 5, -1).AmountString(), "5");
    std::string thousand = Culture::Current().Format(1000, "N0");
    EXPECT_EQ(MinMax(1, 1000, -1).AmountXString(), "1 - " + thousand);
    EXPECT_EQ(MinMax(1, 1000, 2).AmountString(), "1-" + thousand);
}

TEST_F(RewardsTest, BundlesAddUpTheirParts) {
    auto parts = *Json::Parse(R"({"parts": [{"pebble": 5, "sprocket": "2"}, {"pebble": 3}], "greens": 7})");
    auto content = Bundle::Read(parts)->ToToolboxAmount();
    EXPECT_EQ(content->fixedParts["pebble"], 8);
    EXPECT_EQ(content->fixedParts["sprocket"], 2);
    EXPECT_EQ(content->greens->max, 7);
}
