#include "game/core/MVTimeHandler.h"
#include "engine/core/text/Culture.h"
#include "game/core/localization/LocalizationManager.h"
#include "tests/EngineTest.h"
#include <cstdlib>
#include <ctime>

class MVTimeHandlerTest : public EngineTest {
protected:
    MVTimeHandlerTest() {
        LocalizationManager::currentLanguage = Language::EN;
        Object::Create("texts").Add<LocalizationManager>();
        while (!LocalizationManager::instance->isReady) Frames(1);
    }
};

TEST_F(MVTimeHandlerTest, FormatsRaceTimes) {
    const std::pair<double, const char*> cases[] = {
        {75.456, "01:15:45"}, {3661, "01:01:00"}, {-3, "00:00:10"}, {0, "00:00:00"}, {59.9996, "01:00:00"}};
    for (auto& [seconds, text] : cases) EXPECT_EQ(MVTimeHandler::FormatTime(seconds), text);
}

TEST_F(MVTimeHandlerTest, FormatsTheTwoLargestUnits) {
    const std::pair<int64_t, const char*> cases[] = {
        {29 * 3600, "1d 5h"}, {7230, "2h 0m"}, {59 * 60 + 7, "59m 7s"}, {0, "0m 0s"}, {-1, "0s"}};
    for (auto& [seconds, text] : cases)
        EXPECT_EQ(MVTimeHandler::FormatTime(TimeSpan{seconds * TimeSpan::Second}), text);
}

TEST_F(MVTimeHandlerTest, TellsRoughlyWhenAPlayerWasOnline) {
    const std::pair<int64_t, const char*> cases[] = {
        {299, "Online"},    {300, "Just now"}, {900, "Just now"},  {901, "15m"},
        {1801, "30m"},      {3600, "30m"},     {3601, "1h"},       {6 * 3600, "6h"},
        {12 * 3600, "12h"}, {24 * 3600, "1d"}, {48 * 3600, "2+ d"}};
    for (auto& [seconds, text] : cases)
        EXPECT_EQ(MVTimeHandler::FormatLastOnline(TimeSpan{seconds * TimeSpan::Second}), text) << seconds;
}

TEST_F(MVTimeHandlerTest, FormatsDatesInTheGamesLanguageAndThePlayersTime) {
    const char* zone = getenv("TZ");
    const std::string former = zone ? zone : "";
    auto moveTo = [](const char* place) {
        place ? setenv("TZ", place, 1) : unsetenv("TZ");
        tzset();
    };
    moveTo("JST-9");
    DateTime evening = DateTime::Of(2026, 6, 14, 20);
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"en", "June 15, 2026", "6/15/2026"},
        {"da", "15. juni 2026", "15-06-2026"},
        {"es", "15 de junio de 2026", "15/06/2026"},
        {"ru", "15 июня 2026", "15.06.2026"}};
    for (auto& [language, date, shortDate] : cases) {
        Culture::SetCurrent(Culture::Of(language));
        EXPECT_EQ(MVTimeHandler::FormatDateTime(evening, true), date);
        EXPECT_EQ(MVTimeHandler::FormatEpocTime(evening.ToEpoch()), shortDate);
    }
    moveTo(zone ? former.c_str() : nullptr);
}

TEST_F(MVTimeHandlerTest, WritesOrdinals) {
    const std::pair<int, const char*> cases[] = {{1, "st"},  {2, "nd"},  {3, "rd"},  {4, "th"},
                                                 {11, "th"}, {12, "th"}, {22, "nd"}, {113, "th"}};
    for (auto& [number, suffix] : cases)
        EXPECT_EQ(MVTimeHandler::Ordinal(number), std::to_string(number) + "<sup>" + suffix + "</sup>");
    LocalizationManager::currentLanguage = Language::DE;
    EXPECT_EQ(MVTimeHandler::Ordinal(2), "2.");
    LocalizationManager::currentLanguage = Language::FR;
    EXPECT_EQ(MVTimeHandler::Ordinal(1) + MVTimeHandler::Ordinal(21), "1<sup>er</sup>21<sup>e</sup>");
    LocalizationManager::currentLanguage = Language::EN;
}

TEST_F(MVTimeHandlerTest, TicksOnceASecondOfGameTime) {
    Object::Create("clock").Add<MVTimeHandler>();
    MVTimeHandler::clockFill = 0;
    while (MVTimeHandler::clockFill == 0) Frames(1);
    std::vector<float> fills;
    for (int second = 0; second < 8; ++second) {
        Pass(1.02);
        fills.push_back(MVTimeHandler::clockFill);
    }
    EXPECT_EQ(fills, (std::vector<float>{0.5f, 0.75f, 1, 0.75f, 0.5f, 0.25f, 0, 0.25f}));
    Clock::SetTimeScale(0);
    Pass(5);
    EXPECT_EQ(MVTimeHandler::clockFill, 0.25f);
}
