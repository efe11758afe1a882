#include "game/core/MVTimeHandler.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include <cstdio>

REGISTER_COMPONENT(MVTimeHandler);

static std::string TwoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

static std::string WithNumber(const char* key, const Shown& number) {
    return FillText(Localized(key), number);
}

std::optional<DateTime> MVTimeHandler::ConvertNullableEpoch(std::optional<int64_t> timeStamp) {
    if (!timeStamp) return {};
    return ConvertEpoc(*timeStamp);
}

std::string MVTimeHandler::FormatEpocTime(int64_t epocTime) {
    return Culture::Current().ShortDate(ConvertEpoc(epocTime).ToLocal());
}

std::string MVTimeHandler::FormatDateTime(int64_t epoc, bool addYear) {
    return FormatDateTime(ConvertEpoc(epoc), addYear);
}

std::string MVTimeHandler::FormatDateTime(DateTime dateTime, bool addYear) {
    Culture culture = Culture::Current();
    dateTime = dateTime.ToLocal();
    return addYear ? culture.FullDate(dateTime) : culture.MonthAndDay(dateTime);
}

std::string MVTimeHandler::FormatTime(double time) {
    int64_t milliseconds = std::llrint((time < 0 ? 0.1 : time) * 1000);
    return TwoDigits(int(milliseconds / 60000 % 60)) + ":" + TwoDigits(int(milliseconds / 1000 % 60)) + ":" +
           TwoDigits(int(milliseconds / 10 % 100));
}

std::string MVTimeHandler::FormatTime(TimeSpan timeSpan) {
    if (!LocalizationManager::instance) return "";
    if (timeSpan.ticks < 0) return WithNumber("x_sec", 0);
    if (timeSpan.Days() > 0)
        return WithNumber("x_d", timeSpan.Days()) + " " + WithNumber("x_h", timeSpan.Hours());
    if (timeSpan.Hours() > 0)
        return WithNumber("x_h", timeSpan.Hours()) + " " + WithNumber("x_m", timeSpan.Minutes());
    return WithNumber("x_m", timeSpan.Minutes()) + " " + WithNumber("x_s", timeSpan.Seconds());
}

std::string MVTimeHandler::MinuteHourSecondsFormat(TimeSpan timeSpan, bool) { return FormatTime(timeSpan); }

std::string MVTimeHandler::SecondMinuteFormat(TimeSpan timeSpan, bool semiColon) {
    timeSpan.ticks = std::max<int64_t>(timeSpan.ticks, 0);
    return FillText(semiColon ? "{0:00}:{1:00}" : "{0:00} {1:00}", timeSpan.Minutes(), timeSpan.Seconds());
}

std::string MVTimeHandler::FormatLastOnline(TimeSpan timeSpan) {
    double minutes = timeSpan.TotalMinutes(), hours = timeSpan.TotalHours();
    if (minutes < 5) return Localized("online");
    if (minutes <= 15) return Localized("just_now");
    if (minutes <= 30) return WithNumber("x_m", 15);
    if (minutes <= 60) return WithNumber("x_m", 30);
    if (hours < 6) return WithNumber("x_h", 1);
    if (hours < 12) return WithNumber("x_h", 6);
    if (hours < 24) return WithNumber("x_h", 12);
    if (hours < 48) return WithNumber("x_d", 1);
    return WithNumber("x_d", "2+ ");
}

static std::string EnglishOrdinal(int number) {
    static const char* const suffixes[] = {"th", "st", "nd", "rd", "th", "th", "th", "th", "th", "th"};
    bool isTeen = number / 10 % 10 == 1;
    return std::to_string(number) + "<sup>" + suffixes[isTeen ? 0 : std::abs(number) % 10] + "</sup>";
}

std::string MVTimeHandler::Ordinal(int number) {
    std::string digits = std::to_string(number);
    switch (LocalizationManager::currentLanguage) {
    case Language::DA:
    case Language::DE:
        return digits + ".";
    case Language::FR:
        return digits + (number == 1 ? "<sup>er</sup>" : "<sup>e</sup>");
    case Language::ES:
        return digits + ".º";
    case Language::IT:
    case Language::PT:
        return digits + "º";
    case Language::RU:
        return digits + "-е"; // as places are counted
    default:
        return EnglishOrdinal(number);
    }
}

void MVTimeHandler::OnUpdate() {
    if (Clock::Time() <= lastUpdate + 1) return;
    lastUpdate = Clock::Time();
    Tick(MVManagers::instance ? MVManagers::Backend().GetCurrentTime() : backendTime);
}

void MVTimeHandler::Tick(DateTime now) {
    backendTime = now;
    if (clockFill >= 1) isClockFilling = false;
    if (clockFill <= 0) isClockFilling = true;
    clockFill += isClockFilling ? 0.25f : -0.25f;
    onTick.Raise();
}
