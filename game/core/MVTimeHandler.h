#pragma once
#include "engine/core/Event.h"
#include "engine/core/time/DateTime.h"
#include "engine/scene/Component.h"

// Converts and formats times; its tick, once a second of game time, drives every countdown on screen.
// An "epoc" is a backend time stamp: milliseconds since 1970-01-01. Dates are written as the player's clock
// has them.
class MVTimeHandler : public Component {
public:
    static DateTime ConvertEpoc(int64_t timeStamp) { return DateTime::FromEpoch(timeStamp); }
    static std::optional<DateTime> ConvertNullableEpoch(std::optional<int64_t> timeStamp);
    static int64_t ConvertToEpoc(DateTime dateTime) { return dateTime.ToEpoch(); }

    // The short date.
    static std::string FormatEpocTime(int64_t epocTime);
    // Month and day.
    static std::string FormatDateTime(int64_t epoc, bool addYear = false);
    static std::string FormatDateTime(DateTime dateTime, bool addYear = false);

    // A race time of so many seconds: "01:15:45". Whole hours are dropped.
    static std::string FormatTime(double time);
    // The two largest units: "1d 5h", "2h 0m", "59m 7s".
    static std::string FormatTime(TimeSpan timeSpan);
    static std::string MinuteHourSecondsFormat(TimeSpan timeSpan, bool semiColon = true);
    // "05:07" or "05 07". Whole hours are dropped.
    static std::string SecondMinuteFormat(TimeSpan timeSpan, bool semiColon = true);
    // How long ago a player was online, roughly.
    static std::string FormatLastOnline(TimeSpan timeSpan);
    // "1<sup>st</sup>"
    static std::string Ordinal(int number);

    // The tick, and what it tells.
    static inline Event<> onTick;
    static inline DateTime backendTime;
    static inline float clockFill = 0; // of small clock pictures, going up and down
    static inline bool isClockFilling = true;
    static void Tick(DateTime now);

    void OnUpdate() override;

private:
    double lastUpdate = 0;
};
