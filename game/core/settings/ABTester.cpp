#include "game/core/settings/ABTester.h"
#include "game/core/MVManagers.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/player/GSPlayer.h"
#include <algorithm>
#include <charconv>

// The end of the player's id, a number from 0 to 255, decides.
static constexpr size_t AmountOfChars = 2;

static int TestNumber(const std::string& player_id) {
    int number = 0;
    const char* end = player_id.data() + player_id.size();
    return std::from_chars(end - AmountOfChars, end, number, 16).ptr == end ? number : 0;
}

bool ABTester::ShouldABTest(const std::string& testKey, std::string player_id) {
    auto settings = MVManagers::Settings();
    if (!settings->setFromGamesparks) return false;
    auto& tests = settings->ab_tests.ab_tests;
    auto test = std::ranges::find(tests, testKey, &ABTest::testKey);
    if (test == tests.end() || !test->IsEnabled()) return false;
    if (player_id.empty() && MVManagers::MyPlayer()) player_id = MVManagers::MyPlayer()->player_id;
    return player_id.size() > AmountOfChars && TestNumber(player_id) * 100 / 256 < test->testPercent;
}
