#include "engine/core/text/Culture.h"
#include "engine/core/text/Utf8.h"
#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>

TEST(Culture, FormatsNumbers) {
    const struct {
        Shown value;
        const char *pattern, *language, *expected;
    } cases[] = {
        {5, "", "da", "5"},
        {-1234567, "", "da", "-1234567"},
        {1.5, "", "da", "1,5"},
        {0.1f, "", "en", "0.1"},
        {1e9, "", "en", "1000000000"},
        {2.5, "0", "en", "3"},
        {-2.5, "0", "en", "-3"},
        {-0.4, "0", "en", "0"},
        {0.15, "0.#", "en", "0.2"},
        {9.995, "0.##", "en", "10"},
        {1.5, "0.##", "de", "1,5"},
        {7, "0.##", "en", "7"},
        {5, "00.0", "en", "05.0"},
        {99.96, "00.0", "en", "100.0"},
        {7, "000", "en", "007"},
        {1234, "000", "en", "1234"},
        {999, "N0", "en", "999"},
        {1234567, "N0", "en", "1,234,567"},
        {-1234.5, "N0", "da", "-1.235"},
        {INT64_MAX, "N0", "ru", "9\u00A0223\u00A0372\u00A0036\u00A0854\u00A0775\u00A0807"},
        {"text", "000", "en", "text"},
        {NAN, "0.0", "en", "nan"},
    };
    for (auto& c : cases)
        EXPECT_EQ(Culture::Of(c.language).Format(c.value, c.pattern), c.expected) << c.pattern;
}

TEST(Culture, FillsPlaceholders) {
    const std::pair<const char*, const char*> cases[] = {
        {"{0} and {1}", "2,5 and x"},
        {"{1}{1}{0:000}", "xx003"},
        {"{2} {notification_type} {} {", "{2} {notification_type} {} {"},
        {"{0:0.0}", "2,5"},
        {"<size={0}>{0}</size>", "<size=2.5>2,5</size>"},
        {"<#{1}>3 < {0}", "<#x>3 < 2,5"},
        {"{-1}{0", "{-1}{0"},
        {"100 % %s %n", "100 % %s %n"},
    };
    for (auto& [text, expected] : cases)
        EXPECT_EQ(Culture::Of("da").Fill(text, {2.5, "x"}), expected) << text;
}

TEST(Culture, FormatsDatesAndTimes) {
    const DateTime time = DateTime::Of(2021, 6, 5, 15, 4, 9) + TimeSpan{5678901};
    const struct {
        const char *language, *shortDate, *monthAndDay, *longDate;
    } dates[] = {
        {"en", "6/5/2021", "June 5", "Saturday, June 5, 2021"},
        {"da", "05-06-2021", "5. juni", "5. juni 2021"},
        {"de", "05.06.2021", "5. Juni", "Samstag, 5. Juni 2021"},
        {"ru", "05.06.2021", "5 июня", "5 июня 2021"},
        {"fr", "05/06/2021", "5 juin", "samedi 5 juin 2021"},
        {"it", "05/06/2021", "5 giugno", "sabato 5 giugno 2021"},
        {"pt", "05/06/2021", "5 de junho", "sábado, 5 de junho de 2021"},
        {"es", "05/06/2021", "5 de junio", "sábado, 5 de junio de 2021"},
        {"sv", "06/05/2021", "June 05", "Saturday, 05 June 2021"},
    };
    for (auto& c : dates) {
        Culture culture = Culture::Of(c.language);
        EXPECT_EQ(culture.ShortDate(time), c.shortDate);
        EXPECT_EQ(culture.MonthAndDay(time), c.monthAndDay);
        EXPECT_EQ(culture.LongDate(time), c.longDate);
    }
    EXPECT_EQ(Culture::Of("en").Format(time, "mm:ss:ff"), "04:09:56");
    EXPECT_EQ(Culture::Of("en").Format(time, "hh:mm: tt"), "03:04: PM");
    EXPECT_EQ(Culture::Of("da").Format(time, "hh:mm: tt HH"), "03:04:  15");
    EXPECT_EQ(Culture::Of("en").Format(DateTime(), "h tt"), "12 AM");
}

TEST(Culture, ChangesLettersButNotTags) {
    EXPECT_EQ(Culture::Of("ru").ToUpper("<b>Привет</b> 3 < ё"), "<b>ПРИВЕТ</b> 3 < Ё");
    EXPECT_EQ(Culture::Of("da").ToUpper("<size=20><color=red>æøå<br>é"), "<size=20><color=red>ÆØÅ<br>É");
    EXPECT_EQ(Culture::Invariant().ToLower("Tooltip MISSIONS"), "tooltip missions");
    EXPECT_EQ(Culture::Invariant().ToUpper(""), "");
}

TEST(Culture, KnowsWhichNumbersTakeTheSingular) {
    EXPECT_TRUE(Culture::Of("en").IsSingular(1));
    EXPECT_FALSE(Culture::Of("en").IsSingular(0));
    EXPECT_TRUE(Culture::Of("fr").IsSingular(0));
    EXPECT_FALSE(Culture::Of("ru").IsSingular(2));
}

TEST(Culture, SortsAsTheLanguageDoes) {
    std::vector<std::string> names = {"Å", "zebra", "ærø", "éclair", "Ø", "Eagle", "apple", "zoe", "Ford"};
    auto sort = [&](const char* language) {
        std::ranges::sort(names, [&](auto& a, auto& b) { return Culture::Of(language).Compare(a, b) < 0; });
        return names;
    };
    using Names = std::vector<std::string>;
    EXPECT_EQ(sort("da"), (Names{"apple", "Eagle", "éclair", "Ford", "zebra", "zoe", "ærø", "Ø", "Å"}));
    EXPECT_EQ(sort("en"), (Names{"Å", "ærø", "apple", "Eagle", "éclair", "Ford", "Ø", "zebra", "zoe"}));
}

TEST(Utf8, CountsAndCutsCharacters) {
    EXPECT_EQ(Utf8::Length("aåЖ🚗"), 4u);
    EXPECT_EQ(Utf8::Part("aåЖ🚗", 1, 2), "åЖ");
    EXPECT_EQ(Utf8::Part("aå", 1), "å");
    EXPECT_EQ(Utf8::Part("aå", 5, 1), "");
    EXPECT_EQ(Utf8::Encode(Utf8::Decode("aåЖ🚗")), "aåЖ🚗");
    EXPECT_EQ(Utf8::Encode(Utf8::Decode("a\xC3(\xF0\x9F")), "a\uFFFD(\uFFFD");
    EXPECT_TRUE(Utf8::IsValid("å\uFFFD"));
    EXPECT_FALSE(Utf8::IsValid("\xC3("));
}
