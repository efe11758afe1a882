#include "game/core/settings/ABTester.h"
#include "game/data/GameSparksMetaSettings.h"
#include "tests/game/HubTest.h"

class ABTesterTest : public HubTest {};

TEST_F(ABTesterTest, TheEndOfThePlayersIdDecides) {
    auto settings = MVManagers::Settings();
    settings->ab_tests.ab_tests = {
        {true, "half", 50, ""}, {false, "off", 100, ""}, {true, "all", 100, "Android"}};
    EXPECT_FALSE(ABTester::ShouldABTest("all", "player00")) << "built-in settings enable nothing";
    settings->setFromGamesparks = true;
    struct {
        const char *test, *player;
        bool takesPart;
    } cases[] = {{"half", "player00", true},  {"half", "player7f", true},  {"half", "player80", false},
                 {"half", "playerFF", false}, {"half", "00", false},       {"half", "playerxy", true},
                 {"off", "player00", false},  {"none", "player00", false}, {"all", "playerff", true}};
    for (auto& [test, player, takesPart] : cases)
        EXPECT_EQ(ABTester::ShouldABTest(test, player), takesPart) << test << player;
    EXPECT_FALSE(ABTester::ShouldABTest("all"));
    MVManagers::MyPlayer()->player_id = "somebody01";
    EXPECT_TRUE(ABTester::ShouldABTest("all"));
}
