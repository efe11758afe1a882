#include "tools/economy/play/Diary.h"
#include "services/backend/rules/racing/Divisions.h"
#include "tools/economy/play/Chores.h"
#include <climits>

static void PlaySitting(Session& session, const Temper& temper) {
    auto rest = int64_t(session.content.Setting("car_settings", "car_cooldown_minutes")) * Minute;
    for (int round = 0; round < temper.rounds; ++round) {
        if (round > 0) session.WaitUntil(session.Now() + rest);
        Chores::Collect(session, temper);
        Chores::Scan(session, temper);
        Chores::Tinker(session);
        Chores::Race(session, temper);
        Chores::Shop(session, temper);
    }
    Chores::Collect(session, temper);
}

static int MainDeeds(Session& session) {
    int count = 0;
    for (const char* deed : {"scans", "listed", "special", "quick", "missions", "levelups", "built"})
        count += session.deeds[deed];
    return count;
}

static void NoteAccount(const Session& session, std::map<std::string, int>& day) {
    const Json& account = session.Account();
    day["level"] = int(Chores::LevelOf(session));
    day["division"] = int(Divisions::NumberOf(session.content, account));
    day["cars"] = int(account["cars"].Size());
    for (const char* currency : {"greens", "tools"}) day[currency] = int(session.Count(currency));
    for (auto& [type, parts] : account["parts_wallet"].Members()) day["parts"] += parts.Int().value();
    for (const Json& entry : account["catalogue"].Items()) day["types"] += Flag(entry, "owned");
    for (const Json& car : account["cars"].Items()) {
        day["rarity"] = std::max(day["rarity"], int(Whole(session.content.UnicarOf(car), "Rarity")));
        day["carlevel"] = std::max(day["carlevel"], int(Whole(car["upgrade_2"], "current_level")));
    }
}

Diary::Diary(const Temper& temper, int seed, int dayCount) {
    Session session(seed);
    int64_t firstMidnight = World::Day(session.Now()) * DayLength;
    for (int day = 0; day < dayCount; ++day) {
        int leanest = INT_MAX;
        for (int hour : {8, 13, 20}) {
            session.WaitUntil(firstMidnight + day * DayLength + hour * Hour +
                              session.random.Next(60) * Minute);
            int before = MainDeeds(session);
            PlaySitting(session, temper);
            leanest = std::min(leanest, MainDeeds(session) - before);
        }
        days.push_back(std::exchange(session.deeds, {}));
        days.back()["leanest"] = leanest;
        NoteAccount(session, days.back());
    }
}

std::map<std::string, int> Diary::FirstHour(Temper temper, int seed) {
    constexpr int64_t Round = 10 * Minute, Pause = 7 * Minute; // to look at what was won
    Session session(seed);
    temper.rounds = 1;
    temper.quickRaces = 10; // until all cars rest
    for (int64_t end = session.Now() + Hour; session.Now() < end;) {
        PlaySitting(session, temper);
        session.WaitUntil(session.Now() + Pause < end - Round ? session.Now() + Pause : end);
    }
    Chores::Collect(session, temper);
    Chores::Tinker(session);
    return session.deeds;
}

int Diary::At(int day, const std::string& figure) const {
    const auto& figures = days.at(size_t(day - 1));
    return figures.contains(figure) ? figures.at(figure) : 0;
}

int Diary::FirstDay(const std::string& figure, int least) const {
    int day = 1;
    while (day <= int(days.size()) && At(day, figure) < least) ++day;
    return day;
}

int Diary::Sum(const std::string& figure) const {
    int sum = 0;
    for (int day = 1; day <= int(days.size()); ++day) sum += At(day, figure);
    return sum;
}
