#include "engine/files/Folders.h"
#include "services/backend/Content.h"
#include "services/backend/Values.h"
#include "tests/EngineTest.h"
#include "tools/economy/play/Diary.h"
#include <cmath>

class EconomyTest : public EngineTest {};

// When this fails after a change of the data, tools/weeks shows the whole picture.
TEST_F(EconomyTest, TwoWeeksOfOrdinaryPlayStayAGame) {
    constexpr int Days = 14;
    const Diary diary(Ordinary, 1, Days);
    for (int day = 1; day <= Days; ++day) {
        SCOPED_TRACE("day " + std::to_string(day));
        EXPECT_GE(diary.At(day, "leanest"), 8);
        EXPECT_GE(diary.At(day, "missions"), 3);
        EXPECT_LT(diary.At(day, "greens"), 600);
        EXPECT_LT(diary.At(day, "tools"), 4000);
    }
    EXPECT_LE(diary.FirstDay("special"), 2);
    EXPECT_GT(diary.FirstDay("rarity", 5), 7);
    EXPECT_LT(diary.At(Days, "types"), 18) << "some are still to be found";
    EXPECT_GT(diary.At(Days, "division"), diary.At(7, "division"));
    EXPECT_LT(diary.At(Days, "division"), 11);
    double winShare = double(diary.Sum("wins")) / diary.Sum("results");
    EXPECT_GT(winShare, 0.25);
    EXPECT_LT(winShare, 0.65);
    const Content content(Folders::BuiltIn());
    for (const Json& mission : content.missions["missions"].Items())
        EXPECT_GT(diary.Sum("done " + TextOf(mission, "key")),
                  3 * diary.Sum("given up " + TextOf(mission, "key")))
            << TextOf(mission, "key");
    for (const Json& achievement : content.achievements["data"].Items())
        EXPECT_EQ(diary.Sum("goal " + TextOf(achievement["Goals"][0], "GoogleId")), 1)
            << TextOf(achievement, "InternalName");
}

TEST_F(EconomyTest, NoRoundOfPurchasesEndsRicher) {
    const Content content(Folders::BuiltIn());
    double toolsPerGreen = 0, greensPerTool = 0;
    for (const Json& good : content.shop["goods"].Items()) {
        const Json &cost = good["cost"], &gain = good["content"];
        const Json* cabinet = FindBy(content.toolboxes["data"], "Toolcabinet_id", gain["toolCabinet"]);
        bool isCabinet = gain.Has("toolCabinet");
        if (isCabinet) EXPECT_EQ(Whole(*cabinet, "Greens_max"), 0);
        double tools = isCabinet ? Real(*cabinet, "Tools_max") : Real(gain, "tools");
        toolsPerGreen = std::max(toolsPerGreen, tools / Real(cost, "greens", INFINITY));
        greensPerTool = std::max(greensPerTool, Real(gain, "greens") / Real(cost, "tools", INFINITY));
    }
    EXPECT_LT(toolsPerGreen * greensPerTool, 1);
}
