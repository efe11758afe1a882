#include "services/backend/rules/Cars.h"
#include "services/backend/rules/racing/Pace.h"
#include "tools/economy/play/Chores.h"
#include <algorithm>

// The fastest on this course that has rested and may enter; null when there is none.
static Json CarFor(const Session& session, const Json& race) {
    const Json* best = nullptr;
    for (const Json& car : session.Account()["cars"].Items())
        if (!Cars::IsOnCooldown(car, session.Now()) &&
            Cars::MeetsRequirements(race, session.content.UnicarOf(car)) &&
            (!best || Pace::OfCar(session.content, race, car) < Pace::OfCar(session.content, race, *best)))
            best = &car;
    return best ? *best : Json();
}

// Lets the time of a run pass, and answers what the game tells of it. Every track has a straight that is
// long enough for the top speed.
static Json DriveRun(Session& session, const Temper& temper, const Json& race, const Json& car) {
    constexpr int64_t Menus = 30'000;
    double slowness = 1 + 0.0001 * session.random.Next(100 * temper.worstPercent);
    double time = Pace::OfCar(session.content, race, car) * slowness;
    session.WaitUntil(session.Now() + int64_t(time * 1000) + Menus);
    return {{"car_id", IdOf(car)},
            {"time", time},
            {"press_percent", 0.85},
            {"obstacle_hits", Json(Json::List{Json{{"amount", session.random.Next(4)}}}).ToText()},
            {"top_speed_reached", int(Cars::TopSpeed(session.content, car))}};
}

static void DriveListed(Session& session, const Temper& temper, const Json& race) {
    if (session.Now() < Whole(race, "start_time") || session.Now() + 5 * Minute > Whole(race, "end_time"))
        return;
    bool isSpecial = !TextOf(race, "special").empty();
    if (isSpecial && double(Chores::LevelOf(session)) <
                         session.content.Setting("race", "special_race_min_player_level", 3))
        return;
    const Json car = CarFor(session, race);
    if (car.IsNull()) return;
    ++session.deeds["drove " + TextOf(car, "UniqueCarKey")];
    session.Send("racelist_start_participate", {{"race_id", IdOf(race)}, {"car_id", IdOf(car)}});
    Json run = DriveRun(session, temper, race, car);
    run["race_id"] = IdOf(race);
    session.Do(isSpecial ? "special" : "listed", "racelist_participate_in_race", run);
}

// For the parts that it brings, so with a car that needs them.
static void DriveQuick(Session& session, const Temper& temper) {
    for (const Json& car : Chores::CarsByPace(session)) {
        if (Cars::IsOnCooldown(car, session.Now()) || Chores::IsAtTopLevel(session, car)) continue;
        const Json race = session.Send("quickrace_get", {{"car_id", IdOf(car)}})["quickrace"];
        session.Send("quickrace_start_participate", {{"opponent_id", IdOf(race)}, {"car_id", IdOf(car)}});
        Json run = DriveRun(session, temper, race, car);
        run["opponent_id"] = IdOf(race);
        run["racetime"] = Real(run, "time");
        session.Do("quick", "quickrace_participate", run);
        return;
    }
}

// Each round begins with another race, so that the best car gets to all of them.
void Chores::Race(Session& session, const Temper& temper) {
    Json::List races = session.Send("racelist_get")["data"].Items();
    std::ranges::rotate(races, races.begin() + session.random.Next(int(races.size())));
    for (const Json& race : races) {
        DriveListed(session, temper, race);
        if (temper.watchesVideos) session.WatchVideo("remove_cooldown", IdOf(CarsByPace(session).front()));
    }
    for (int i = 0; i < temper.quickRaces; ++i) DriveQuick(session, temper);
}
