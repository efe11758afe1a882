#include "engine/core/time/DateTime.h"
#include <gtest/gtest.h>

TEST(DateTime, ConvertsEpochMilliseconds) {
    EXPECT_EQ(DateTime::FromEpoch(0), DateTime::Of(1970, 1, 1));
    EXPECT_EQ(DateTime::Of(2021, 6, 15, 12).ToEpoch(), 1623758400000);
    for (int64_t time : std::vector<int64_t>{-62135596800000, -1, 0, 1, 1623758400123})
        EXPECT_EQ(DateTime::FromEpoch(time).ToEpoch(), time);

    const std::pair<int64_t, int64_t> halves[] = {{5000, 0},  {5001, 1},  {15000, 2},
                                                  {25000, 2}, {-5000, 0}, {-15000, -2}};
    for (auto [ticks, epoch] : halves)
        EXPECT_EQ((DateTime::FromEpoch(0) + TimeSpan{ticks}).ToEpoch(), epoch) << ticks;

    EXPECT_EQ(DateTime::FromEpoch(INT64_MAX).Year(), 9999);
    EXPECT_EQ(DateTime::FromEpoch(INT64_MIN), DateTime());
}

TEST(DateTime, ReadsAndWritesIsoText) {
    const std::pair<const char*, const char*> cases[] = {
        {"2021-03-04T05:06:07Z", "2021-03-04T05:06:07Z"},
        {"2021-03-04T05:06:07.1234567Z", "2021-03-04T05:06:07.1234567Z"},
        {"2021-03-04T05:06:07.120000000", "2021-03-04T05:06:07.12Z"},
        {"2021-03-04T00:30:00+01:00", "2021-03-03T23:30:00Z"},
        {"2021-12-31 23:30-0130", "2022-01-01T01:00:00Z"},
        {"2020-02-29", "2020-02-29T00:00:00Z"},
        {"0001-01-01T00:00:00+01:00", "0001-01-01T00:00:00Z"},
        {"2021-02-29", "none"},
        {"2021-13-01", "none"},
        {"2021-03-04T24:00:00Z", "none"},
        {"2021-03-04T05:06:07Zulu", "none"},
        {"2021-3-4", "none"},
        {"", "none"},
    };
    for (auto& [text, expected] : cases) {
        auto time = DateTime::Parse(text);
        EXPECT_EQ(time ? time->ToText() : "none", expected) << text;
    }
}

TEST(DateTime, TellsItsParts) {
    DateTime time = DateTime::Of(2024, 2, 29, 23, 59, 58);
    EXPECT_EQ(time.Day(), 29);
    EXPECT_EQ(time.Weekday(), 4);
    EXPECT_EQ((time + TimeSpan::FromSeconds(2)).Month(), 3);
    TimeSpan span = time - DateTime::Of(2024, 2, 27, 18);
    EXPECT_EQ(span.Days(), 2);
    EXPECT_EQ(span.Hours(), 5);
    EXPECT_EQ(span.Minutes(), 59);
    EXPECT_EQ(span.Seconds(), 58);
    EXPECT_NEAR(span.TotalDays(), 2.25, 1e-4);
}
