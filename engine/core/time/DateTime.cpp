#include "engine/core/time/DateTime.h"
#include "engine/core/Error.h"
#include "engine/core/time/Clock.h"
#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>

namespace {

using namespace std::chrono;

constexpr sys_days FirstDay = year(1) / 1 / 1;
constexpr int64_t EpochTicks = (sys_days() - FirstDay).count() * TimeSpan::Day;
constexpr int64_t LastTick = (sys_days(year(10000) / 1 / 1) - FirstDay).count() * TimeSpan::Day - 1;

year_month_day DateOf(const DateTime& time) { return FirstDay + days(time.ticks / TimeSpan::Day); }

std::optional<DateTime> Compose(int y, int m, int d, int hour, int minute, int second) {
    const year_month_day date = year(y) / m / d;
    if (!date.ok() || y < 1 || y > 9999 || hour > 23 || minute > 59 || second > 59) return {};
    return DateTime{(sys_days(date) - FirstDay).count() * TimeSpan::Day + hour * TimeSpan::Hour +
                    minute * TimeSpan::Minute + second * TimeSpan::Second};
}

// Takes whole numbers and single characters off the front of a text.
class Scanner {
public:
    explicit Scanner(std::string_view text) : rest(text) {}

    int Number(size_t digits) {
        int number = 0;
        for (size_t i = 0; i < digits; ++i) {
            if (!IsDigit()) return fine = false;
            number = number * 10 + (rest.front() - '0');
            rest.remove_prefix(1);
        }
        return number;
    }
    int64_t Fraction() {
        int64_t ticks = 0;
        for (int64_t unit = TimeSpan::Second / 10; IsDigit(); unit /= 10) {
            ticks += (rest.front() - '0') * unit;
            rest.remove_prefix(1);
        }
        return ticks;
    }
    bool Take(char c) {
        if (!rest.starts_with(c)) return false;
        rest.remove_prefix(1);
        return true;
    }
    void Need(char c) { fine = Take(c) && fine; }
    bool IsOver() const { return fine && rest.empty(); }

private:
    bool IsDigit() const { return !rest.empty() && rest.front() >= '0' && rest.front() <= '9'; }

    std::string_view rest;
    bool fine = true;
};

}

TimeSpan TimeSpan::FromSeconds(double seconds) { return {std::llround(seconds * Second)}; }

DateTime DateTime::UtcNow() { return {Clock::UtcTicks()}; }
DateTime DateTime::LocalNow() { return UtcNow().ToLocal(); }

DateTime DateTime::ToLocal() const {
    std::time_t seconds = ToEpoch() / 1000;
    std::tm local;
    localtime_r(&seconds, &local);
    return {std::clamp(ticks + local.tm_gmtoff * TimeSpan::Second, int64_t(0), LastTick)};
}

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second) {
    auto time = Compose(year, month, day, hour, minute, second);
    if (!time) throw Error("there is no such date");
    return *time;
}

DateTime DateTime::FromEpoch(int64_t milliseconds) {
    return {EpochTicks +
            std::clamp(milliseconds, -EpochTicks / 10000, (LastTick - EpochTicks) / 10000) * 10000};
}

int64_t DateTime::ToEpoch() const {
    int64_t sinceEpoch = ticks - EpochTicks;
    int64_t whole = sinceEpoch / 10000, rest = sinceEpoch % 10000;
    if (std::abs(rest) > 5000 || (std::abs(rest) == 5000 && whole % 2)) whole += rest > 0 ? 1 : -1;
    return whole;
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    Scanner scan(text);
    int year = scan.Number(4);
    scan.Need('-');
    int month = scan.Number(2);
    scan.Need('-');
    int day = scan.Number(2), hour = 0, minute = 0, second = 0;
    int64_t fraction = 0, offset = 0;
    if (scan.Take('T') || scan.Take(' ')) {
        hour = scan.Number(2);
        scan.Need(':');
        minute = scan.Number(2);
        if (scan.Take(':')) second = scan.Number(2);
        if (scan.Take('.')) fraction = scan.Fraction();
        bool isWest = scan.Take('-');
        if (isWest || scan.Take('+')) {
            offset = scan.Number(2) * TimeSpan::Hour;
            scan.Take(':');
            offset += scan.Number(2) * TimeSpan::Minute;
            if (isWest) offset = -offset;
        } else {
            scan.Take('Z');
        }
    }
    auto time = Compose(year, month, day, hour, minute, second);
    if (!scan.IsOver() || !time) return {};
    return DateTime{std::clamp(time->ticks + fraction - offset, int64_t(0), LastTick)};
}

std::string DateTime::ToText() const {
    TimeSpan time = TimeOfDay();
    char buffer[40];
    std::snprintf(buffer, sizeof buffer, "%04d-%02d-%02dT%02d:%02d:%02d.%07d", Year(), Month(), Day(),
                  time.Hours(), time.Minutes(), time.Seconds(), int(ticks % TimeSpan::Second));
    std::string text = buffer;
    text.erase(text.find_last_not_of('0') + 1);
    if (text.back() == '.') text.pop_back();
    return text + "Z";
}

int DateTime::Year() const { return int(DateOf(*this).year()); }
int DateTime::Month() const { return int(unsigned(DateOf(*this).month())); }
int DateTime::Day() const { return int(unsigned(DateOf(*this).day())); }
