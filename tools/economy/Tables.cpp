#include "engine/core/Error.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Folders.h"
#include "engine/files/PassingHome.h"
#include "engine/scene/Loop.h"
#include "services/backend/Content.h"
#include "services/backend/Values.h"
#include "tools/economy/play/Diary.h"
#include <algorithm>
#include <cstring>
#include <iomanip>
#include <iostream>

using Diaries = std::vector<Diary>;

static constexpr int64_t Morning = 1800000000000;

template <class Figure> static std::vector<int> Sorted(const Diaries& diaries, Figure&& figure) {
    std::vector<int> values;
    for (const Diary& diary : diaries) values.push_back(figure(diary));
    std::ranges::sort(values);
    return values;
}

static void PrintDays(const Diaries& diaries) {
    const char* const columns[] = {"level",  "division", "cars",     "types",    "rarity", "carlevel",
                                   "greens", "tools",    "parts",    "scans",    "listed", "special",
                                   "quick",  "podiums",  "missions", "levelups", "built",  "rewards",
                                   "buys",   "videos",   "leanest"};
    std::cout << "day";
    for (const char* column : columns) std::cout << ' ' << column;
    for (int day = 1; day <= int(diaries[0].days.size()); ++day) {
        std::cout << '\n' << std::setw(3) << day;
        for (const char* column : columns) {
            std::vector<int> values =
                Sorted(diaries, [&](const Diary& diary) { return diary.At(day, column); });
            std::cout << std::setw(int(std::strlen(column)) + 1) << values[values.size() / 2];
        }
    }
    std::cout << '\n';
}

static void PrintFirstDays(const Diaries& diaries, const std::string& title, const std::string& figure,
                           int least = 1) {
    std::cout << "  " << std::left << std::setw(24) << title << std::right;
    for (int day : Sorted(diaries, [&](const Diary& diary) { return diary.FirstDay(figure, least); }))
        std::cout << std::setw(4) << (day > int(diaries[0].days.size()) ? "-" : std::to_string(day));
    std::cout << '\n';
}

static void PrintAims(const Diaries& diaries, const Content& content) {
    std::cout << "The day on which each seed came to it:\n";
    for (const char* deed : {"special", "built"}) PrintFirstDays(diaries, deed, deed);
    for (int rarity : {3, 4, 5, 6})
        PrintFirstDays(diaries, "rarity " + std::to_string(rarity), "rarity", rarity);
    PrintFirstDays(diaries, "a car's top level", "carlevel",
                   int(content.Setting("car_settings", "max_car_level")));
    for (const Json& achievement : content.achievements["data"].Items())
        for (const Json& goal : achievement["Goals"].Items())
            PrintFirstDays(diaries, TextOf(goal, "GoogleId"), "goal " + TextOf(goal, "GoogleId"));
}

static void PrintMissions(const Diaries& diaries, const Content& content) {
    std::cout << "Missions done/given up by all seeds:";
    for (const Json& mission : content.missions["missions"].Items()) {
        std::string key = TextOf(mission, "key");
        int done = 0, givenUp = 0;
        for (const Diary& diary : diaries) {
            done += diary.Sum("done " + key);
            givenUp += diary.Sum("given up " + key);
        }
        std::cout << ' ' << key << ' ' << done << '/' << givenUp;
    }
    std::cout << '\n';
}

// A race counts on the day on which its result is collected.
static void PrintResults(const Diaries& diaries) {
    std::cout << "Races won/on the podium by all seeds, % by week:";
    for (int week = 0; week * 7 < int(diaries[0].days.size()); ++week) {
        std::map<std::string, int> sums;
        for (const Diary& diary : diaries)
            for (int day = week * 7 + 1; day <= std::min(week * 7 + 7, int(diary.days.size())); ++day)
                for (const char* deed : {"results", "wins", "podiums"}) sums[deed] += diary.At(day, deed);
        int results = std::max(1, sums["results"]);
        std::cout << ' ' << 100 * sums["wins"] / results << '/' << 100 * sums["podiums"] / results;
    }
    std::cout << '\n';
}

// A race that stands out needs another "topPace".
static void PrintWinsByRace(const Diaries& diaries, const Content& content) {
    std::cout << "Each race won by all seeds, %:";
    for (const char* kind : {"races", "specialRaces"})
        for (const Json& race : content.races[kind].Items()) {
            std::string name = TextOf(race, "name");
            int results = 0, wins = 0;
            for (const Diary& diary : diaries) {
                results += diary.Sum("results " + name);
                wins += diary.Sum("wins " + name);
            }
            std::cout << ' ' << name.substr(std::strlen("race_")) << ' ' << 100 * wins / std::max(1, results);
        }
    std::cout << '\n';
}

static void PrintCarsRaced(const Diaries& diaries, const Content& content) {
    std::cout << "Listed races entered by all seeds:";
    for (const Json& type : content.unicars["data"].Items()) {
        std::string key = TextOf(type, "Uni_key");
        int runs = 0;
        for (const Diary& diary : diaries) runs += diary.Sum("drove " + key);
        std::cout << ' ' << key << ' ' << runs;
    }
    std::cout << '\n';
}

static void PrintFirstHour(const Temper& temper, int seeds) {
    std::cout << "The first hour, when each seed stays for it (races, level-ups, races won and collected):";
    for (int seed = 1; seed <= seeds; ++seed) {
        Clock::UseVirtualTime(Morning);
        std::map<std::string, int> deeds = Diary::FirstHour(temper, seed);
        std::cout << "  " << deeds["listed"] + deeds["quick"] << ' ' << deeds["levelups"] << ' '
                  << deeds["wins"];
    }
    std::cout << "\n\n";
}

int main(int count, char** arguments) try {
    int days = count > 1 ? std::atoi(arguments[1]) : 14, seeds = count > 2 ? std::atoi(arguments[2]) : 5;
    if (days < 1 || seeds < 1 || count > 3) throw Error("usage: tools/weeks [DAYS [SEEDS]]");
    PassingHome home;
    const Content content(Folders::BuiltIn());
    for (const Temper& temper : {Ordinary, Keen, Masterful, Lazy}) {
        Diaries diaries;
        for (int seed = 1; seed <= seeds; ++seed) {
            Clock::UseVirtualTime(Morning);
            diaries.emplace_back(temper, seed, days);
        }
        std::cout << "The " << temper.name << " player, median of " << seeds << " seeds:\n";
        PrintDays(diaries);
        PrintAims(diaries, content);
        PrintMissions(diaries, content);
        PrintResults(diaries);
        PrintWinsByRace(diaries, content);
        PrintCarsRaced(diaries, content);
        PrintFirstHour(temper, seeds);
    }
    Loop::Quit();
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
