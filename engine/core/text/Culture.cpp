#include "engine/core/text/Culture.h"
#include "engine/core/Error.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <map>
#include <memory>
#include <unicode/coll.h>
#include <unicode/dtfmtsym.h>
#include <unicode/plurrule.h>
#include <unicode/unistr.h>

struct Culture::Conventions {
    const char *code, *decimal, *group, *shortDate, *monthAndDay, *fullDate, *longDate;
    bool hasDayHalves; // AM and PM
};

struct Culture::Words {
    std::string months[12], days[7];
    std::unique_ptr<icu::Collator> order;

    explicit Words(const char* language) {
        icu::Locale locale(language);
        UErrorCode status = U_ZERO_ERROR;
        order.reset(icu::Collator::createInstance(locale, status));
        icu::DateFormatSymbols symbols(locale, status);
        if (U_FAILURE(status)) throw Error(std::string("no language data: ") + u_errorName(status));
        using Symbols = icu::DateFormatSymbols;
        int32_t count;
        auto* names = symbols.getMonths(count, Symbols::FORMAT, Symbols::WIDE);
        for (int i = 0; i < 12; ++i) names[i].toUTF8String(months[i]);
        names = symbols.getWeekdays(count, Symbols::FORMAT, Symbols::WIDE);
        for (int i = 0; i < 7; ++i) names[i + 1].toUTF8String(days[i]);
    }
};

namespace {

constexpr const char* NoBreakSpace = "\u00A0";

template <class Number> std::string ShortestDecimal(Number number) {
    char buffer[400];
    auto end = std::to_chars(buffer, std::end(buffer), number, std::chars_format::fixed).ptr;
    return std::string(buffer, end);
}

// Halves go up. The number is not negative.
void RoundDecimals(std::string& number, size_t decimals) {
    size_t point = number.find('.');
    if (point == std::string::npos || number.size() - point - 1 <= decimals) return;
    size_t end = point + 1 + decimals;
    bool isUp = number[end] >= '5';
    number.resize(decimals ? end : point);
    for (size_t i = number.size(); isUp && i-- > 0;) {
        if (number[i] == '.') continue;
        isUp = number[i] == '9';
        number[i] = isUp ? '0' : char(number[i] + 1);
    }
    if (isUp) number.insert(0, "1");
}

struct NumberPattern {
    size_t leastWhole = 1, leastDecimals = 0, mostDecimals = 400;
    bool isGrouped = false;

    explicit NumberPattern(std::string_view pattern) {
        if (pattern.empty()) return;
        if (pattern.front() == 'N') {
            isGrouped = true;
            leastDecimals = mostDecimals = size_t(std::atoi(std::string(pattern.substr(1)).c_str()));
            return;
        }
        size_t point = std::min(pattern.find('.'), pattern.size());
        std::string_view decimals = pattern.substr(point);
        leastWhole = size_t(std::ranges::count(pattern.substr(0, point), '0'));
        leastDecimals = size_t(std::ranges::count(decimals, '0'));
        mostDecimals = decimals.empty() ? 0 : decimals.size() - 1;
    }
};

// Length of the tag at the front of a text, 0 when there is none.
size_t TagLength(std::string_view text) {
    if (text.size() < 3 || text[0] != '<') return 0;
    if (!std::isalpha(static_cast<unsigned char>(text[1])) && text[1] != '/' && text[1] != '#') return 0;
    size_t end = text.find_first_of("<>", 1);
    return end == std::string_view::npos || text[end] == '<' ? 0 : end + 1;
}

template <class Change> std::string ChangeOutsideTags(std::string_view text, Change change) {
    std::string result;
    while (!text.empty()) {
        size_t tag = TagLength(text);
        result += text.substr(0, tag);
        text.remove_prefix(tag);
        size_t end = text.empty() ? 0 : std::min(text.find('<', tag ? 0 : 1), text.size());
        icu::UnicodeString words = icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), int32_t(end)));
        change(words).toUTF8String(result);
        text.remove_prefix(end);
    }
    return result;
}

std::string Padded(int number, size_t digits) {
    std::string text = std::to_string(number);
    return text.size() < digits ? std::string(digits - text.size(), '0') + text : text;
}

}

Shown::Shown(double number) : text(ShortestDecimal(number)), isNumber(std::isfinite(number)) {}
Shown::Shown(float number) : text(ShortestDecimal(number)), isNumber(std::isfinite(number)) {}

Culture Culture::Of(std::string_view locale) {
    static const Conventions all[] = {
        {"", ".", ",", "MM/dd/yyyy", "MMMM dd", "MMMM dd, yyyy", "dddd, dd MMMM yyyy", true},
        {"en", ".", ",", "M/d/yyyy", "MMMM d", "MMMM d, yyyy", "dddd, MMMM d, yyyy", true},
        {"da", ",", ".", "dd-MM-yyyy", "d. MMMM", "d. MMMM yyyy", "d. MMMM yyyy", false},
        {"de", ",", ".", "dd.MM.yyyy", "d. MMMM", "d. MMMM yyyy", "dddd, d. MMMM yyyy", false},
        {"ru", ",", NoBreakSpace, "dd.MM.yyyy", "d MMMM", "d MMMM yyyy", "d MMMM yyyy", false},
        {"fr", ",", NoBreakSpace, "dd/MM/yyyy", "d MMMM", "d MMMM yyyy", "dddd d MMMM yyyy", false},
        {"it", ",", ".", "dd/MM/yyyy", "d MMMM", "d MMMM yyyy", "dddd d MMMM yyyy", false},
        {"pt", ",", ".", "dd/MM/yyyy", "d 'de' MMMM", "d 'de' MMMM 'de' yyyy", "dddd, d 'de' MMMM 'de' yyyy",
         false},
        {"es", ",", ".", "dd/MM/yyyy", "d 'de' MMMM", "d 'de' MMMM 'de' yyyy", "dddd, d 'de' MMMM 'de' yyyy",
         false},
    };
    std::string_view code = locale.substr(0, locale.find_first_of("_-.@"));
    auto place = std::ranges::find(all, code, &Conventions::code);
    return Culture(place == std::end(all) ? all[0] : *place);
}

Culture Culture::Invariant() { return Of(""); }

static Culture& CurrentCulture() {
    static Culture current = [] {
        for (const char* variable : {"LC_ALL", "LC_TIME", "LANG"}) {
            const char* locale = std::getenv(variable);
            if (locale && *locale) return Culture::Of(locale);
        }
        return Culture::Invariant();
    }();
    return current;
}

Culture Culture::Current() { return CurrentCulture(); }
void Culture::SetCurrent(Culture culture) { CurrentCulture() = culture; }

// Loaded on first use: most runs need one culture's.
const Culture::Words& Culture::GetWords() const {
    static std::map<const Conventions*, Words> all;
    return all.try_emplace(conventions, *conventions->code ? conventions->code : "en").first->second;
}

std::string Culture::Format(const Shown& value, std::string_view text) const {
    if (!value.isNumber) return value.text;
    const NumberPattern pattern(text);
    bool isNegative = value.text.starts_with('-');
    std::string number = value.text.substr(isNegative);
    RoundDecimals(number, pattern.mostDecimals);
    std::string whole = number.substr(0, number.find('.')), decimals = number.substr(whole.size());
    if (!decimals.empty()) decimals.erase(0, 1);
    while (decimals.size() > pattern.leastDecimals && decimals.back() == '0') decimals.pop_back();
    decimals.resize(std::max(decimals.size(), pattern.leastDecimals), '0');
    if (number.find_first_not_of("0.") == std::string::npos) isNegative = false;
    if (whole.size() < pattern.leastWhole) whole.insert(0, pattern.leastWhole - whole.size(), '0');
    for (size_t i = whole.size(); pattern.isGrouped && i > 3;) whole.insert(i -= 3, conventions->group);
    return (isNegative ? "-" : "") + whole + (decimals.empty() ? "" : conventions->decimal + decimals);
}

std::string Culture::Fill(std::string_view text, const std::vector<Shown>& values) const {
    std::string result;
    size_t tagEnd = 0;
    for (size_t i = 0; i < text.size();) {
        if (size_t tag = TagLength(text.substr(i))) tagEnd = i + tag;
        size_t end = text[i] == '{' ? text.find('}', i) : std::string_view::npos;
        size_t index = 0;
        if (end != std::string_view::npos) {
            auto [rest, error] = std::from_chars(text.data() + i + 1, text.data() + end, index);
            if (error == std::errc() && (*rest == '}' || *rest == ':') && index < values.size()) {
                std::string_view pattern(rest, text.data() + end);
                if (!pattern.empty()) pattern.remove_prefix(1);
                result += (i < tagEnd ? Invariant() : *this).Format(values[index], pattern);
                i = end + 1;
                continue;
            }
        }
        result += text[i++];
    }
    return result;
}

std::string Culture::Format(const DateTime& time, std::string_view pattern) const {
    const TimeSpan clock = time.TimeOfDay();
    std::string result;
    while (!pattern.empty()) {
        char letter = pattern.front();
        size_t count = std::min(pattern.find_first_not_of(letter), pattern.size());
        switch (letter) {
        case 'y':
            result += Padded(count > 2 ? time.Year() : time.Year() % 100, count);
            break;
        case 'M':
            result += count > 3 ? GetWords().months[time.Month() - 1] : Padded(time.Month(), count);
            break;
        case 'd':
            result += count > 3 ? GetWords().days[time.Weekday()] : Padded(time.Day(), count);
            break;
        case 'H':
            result += Padded(clock.Hours(), count);
            break;
        case 'h':
            result += Padded((clock.Hours() + 11) % 12 + 1, count);
            break;
        case 'm':
            result += Padded(clock.Minutes(), count);
            break;
        case 's':
            result += Padded(clock.Seconds(), count);
            break;
        case 'f':
            result += Padded(int(clock.ticks % TimeSpan::Second), 7).substr(0, count);
            break;
        case 't':
            result += !conventions->hasDayHalves ? "" : clock.Hours() < 12 ? "AM" : "PM";
            break;
        case '\'':
            count = std::min(pattern.find('\'', 1), pattern.size() - 1) + 1;
            result += pattern.substr(1, count - 2);
            break;
        default:
            result += pattern.substr(0, count);
        }
        pattern.remove_prefix(count);
    }
    return result;
}

std::string Culture::ShortDate(const DateTime& time) const { return Format(time, conventions->shortDate); }
std::string Culture::MonthAndDay(const DateTime& time) const {
    return Format(time, conventions->monthAndDay);
}
std::string Culture::FullDate(const DateTime& time) const { return Format(time, conventions->fullDate); }
std::string Culture::LongDate(const DateTime& time) const { return Format(time, conventions->longDate); }

bool Culture::IsSingular(int number) const {
    UErrorCode status = U_ZERO_ERROR;
    std::unique_ptr<icu::PluralRules> rules(
        icu::PluralRules::forLocale(icu::Locale(conventions->code), status));
    return U_FAILURE(status) ? number == 1 : rules->select(number) == UNICODE_STRING_SIMPLE("one");
}

std::string Culture::ToUpper(std::string_view text) const {
    icu::Locale locale(conventions->code);
    return ChangeOutsideTags(text, [&](icu::UnicodeString& words) -> auto& { return words.toUpper(locale); });
}

std::string Culture::ToLower(std::string_view text) const {
    icu::Locale locale(conventions->code);
    return ChangeOutsideTags(text, [&](icu::UnicodeString& words) -> auto& { return words.toLower(locale); });
}

int Culture::Compare(std::string_view a, std::string_view b) const {
    UErrorCode status = U_ZERO_ERROR;
    return GetWords().order->compareUTF8({a.data(), int32_t(a.size())}, {b.data(), int32_t(b.size())},
                                         status);
}
