#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// A length of time in 100 ns ticks.
struct TimeSpan {
    static constexpr int64_t Second = 10000000, Minute = 60 * Second, Hour = 60 * Minute, Day = 24 * Hour;

    int64_t ticks = 0;

    static TimeSpan FromSeconds(double seconds);
    static constexpr TimeSpan FromMinutes(int64_t minutes) { return {minutes * Minute}; }
    static constexpr TimeSpan FromHours(int64_t hours) { return {hours * Hour}; }
    static constexpr TimeSpan FromDays(int64_t days) { return {days * Day}; }

    // As a clock shows it: days, then 0 to 23, 0 to 59, 0 to 59; negative in a negative span.
    int Days() const { return int(ticks / Day); }
    int Hours() const { return int(ticks / Hour % 24); }
    int Minutes() const { return int(ticks / Minute % 60); }
    int Seconds() const { return int(ticks / Second % 60); }

    double TotalDays() const { return double(ticks) / Day; }
    double TotalHours() const { return double(ticks) / Hour; }
    double TotalMinutes() const { return double(ticks) / Minute; }
    double TotalSeconds() const { return double(ticks) / Second; }

    friend auto operator<=>(const TimeSpan&, const TimeSpan&) = default;
};

// A point in time, years 1 to 9999, in 100 ns ticks since 0001-01-01. UTC unless it was made local.
struct DateTime {
    int64_t ticks = 0;

    static DateTime UtcNow();
    static DateTime LocalNow();
    static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    // Milliseconds since 1970-01-01. Back, halves are rounded to the even one.
    static DateTime FromEpoch(int64_t milliseconds);
    int64_t ToEpoch() const;
    // The same moment as the clocks around the player show it.
    DateTime ToLocal() const;

    // ISO 8601. A time without a zone is taken as UTC, one with another zone is converted.
    static std::optional<DateTime> Parse(std::string_view text);
    std::string ToText() const;

    int Year() const;
    int Month() const;
    int Day() const;
    int Weekday() const { return int((ticks / TimeSpan::Day + 1) % 7); } // Sunday is 0
    TimeSpan TimeOfDay() const { return {ticks % TimeSpan::Day}; }

    friend auto operator<=>(const DateTime&, const DateTime&) = default;
    friend TimeSpan operator-(const DateTime& a, const DateTime& b) { return {a.ticks - b.ticks}; }
    friend DateTime operator+(const DateTime& time, const TimeSpan& span) {
        return {time.ticks + span.ticks};
    }
    friend DateTime operator-(const DateTime& time, const TimeSpan& span) {
        return {time.ticks - span.ticks};
    }
};
