#pragma once
#include "engine/core/time/DateTime.h"
#include <concepts>
#include <string>
#include <string_view>
#include <vector>

// A text or a number that is to be shown.
class Shown {
public:
    Shown(std::string text) : text(std::move(text)) {}
    Shown(std::string_view text) : text(text) {}
    Shown(const char* text) : text(text) {}
    Shown(std::integral auto number) : text(std::to_string(number)), isNumber(true) {}
    Shown(double number);
    Shown(float number);

private:
    friend class Culture;

    std::string text; // of a number: its shortest decimal form
    bool isNumber = false;
};

// How a language writes numbers and dates, sorts, and turns letters into capitals.
class Culture {
public:
    // The device's, from the environment's locale, until the game sets that of its language.
    static Culture Current();
    static void SetCurrent(Culture culture);
    // For keys, ids and files.
    static Culture Invariant();
    // By language code or locale; the invariant one for languages that the game doesn't speak.
    static Culture Of(std::string_view locale);

    // Patterns: "0.##", "00.0", "000", "N0" with grouped thousands; without one, as many decimals as there
    // are. Halves are rounded away from zero. Texts stay as they are.
    std::string Format(const Shown& value, std::string_view pattern = "") const;
    // Fills {0}, {1:000}. What has no value stays as it is; inside a tag numbers have a decimal point.
    std::string Fill(std::string_view text, const std::vector<Shown>& values) const;

    // Patterns are made of yyyy MMMM MM M dddd dd d HH H hh h mm ss ff tt and 'words'.
    std::string Format(const DateTime& time, std::string_view pattern) const;
    std::string ShortDate(const DateTime& time) const;
    std::string MonthAndDay(const DateTime& time) const;
    std::string FullDate(const DateTime& time) const;
    // With the weekday, where the language writes it.
    std::string LongDate(const DateTime& time) const;

    // Whether a noun behind that number stands in the singular: in French also behind 0.
    bool IsSingular(int number) const;

    // Tags stay as they are.
    std::string ToUpper(std::string_view text) const;
    std::string ToLower(std::string_view text) const;
    // Below zero when the first one comes first.
    int Compare(std::string_view a, std::string_view b) const;

    friend bool operator==(const Culture&, const Culture&) = default;

private:
    struct Conventions;
    struct Words;

    explicit Culture(const Conventions& conventions) : conventions(&conventions) {}
    const Words& GetWords() const;

    const Conventions* conventions;
};

// Fills the placeholders of a text in the current culture.
template <class... Values> std::string FillText(std::string_view text, const Values&... values) {
    return Culture::Current().Fill(text, {Shown(values)...});
}
