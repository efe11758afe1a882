#include "services/backend/rules/racing/Pace.h"
#include "engine/core/math/Random.h"
#include "engine/files/Files.h"
#include "services/backend/GhostFile.h"
#include "services/backend/Values.h"
#include "services/backend/rules/Cars.h"
#include <algorithm>
#include <cmath>

Json Pace::CourseOf(const Json& plan) {
    return {{"track_key", plan["track"]},
            {"laps", plan["laps"]},
            {"reversed", plan["reversed"]},
            {"track_variant", Whole(plan, "variant")},
            {"special", TextOf(plan, "special")}};
}

std::string Pace::CourseName(const Json& race) {
    std::string special = TextOf(race, "special");
    return TextOf(race, "track_key") + "_" + std::to_string(Whole(race, "laps", 1)) +
           (Flag(race, "reversed") ? "R" : "") + (special == "flash" ? "" : special);
}

double Pace::RecordedTime(const Content& content, const Json& race) {
    if (auto bytes = Files::ReadBytes("genericGhosts/" + CourseName(race) + ".json", Folders::BuiltIn()))
        if (auto ghost = GhostFile::Read(*bytes); ghost && ghost->endTime > 0) return ghost->endTime;
    const Json* track = FindBy(content.tracks["data"], "Key", race["track_key"]);
    return 28 * (track ? Real(*track, "Length", 1) : 1) *
           Real(race, "laps", 1); // nobody has recorded a run yet
}

// From 0 for a new car to 1 for one at its top level. The times were measured at levels that lie evenly
// apart.
static double PaceOfType(const Content& content, const Json& race, const std::string& type, double growth) {
    const Json& times = content.raceTimes[Pace::CourseName(race)][type];
    if (times.Size() < 2) return Pace::RecordedTime(content, race);
    double place = growth * double(times.Size() - 1);
    size_t below = std::min(size_t(place), times.Size() - 2);
    return std::lerp(times[below].Number().value(), times[below + 1].Number().value(), place - double(below));
}

double Pace::OfCar(const Content& content, const Json& race, const Json& car) {
    double levels = std::max(1.0, content.Setting("car_settings", "max_car_level", 10) - 1);
    double growth = (Real(car["upgrade_2"], "current_level", 1) - 1) / levels;
    return PaceOfType(content, race, TextOf(car, "UniqueCarKey"), growth);
}

static double TopPaceOf(const Content& content, const Json& race) {
    for (const char* kind : {"races", "specialRaces"})
        if (const Json* plan = FindBy(content.races[kind], "name", race["name"]))
            return Real(*plan, "topPace");
    return 1;
}

double Pace::OfWinner(const Content& content, const Json& race, int64_t division) {
    double slowest = 0;
    for (const Json& starter : content.account["onboardingCars"].Items())
        slowest = std::max(slowest, PaceOfType(content, race, TextOf(starter, "unicar"), 0));
    constexpr int MostLuck = 100; // in thousandths: not always do the same rivals turn up
    SeededRandom random(StableHash(IdOf(race)) + Whole(race, "start_time"));
    double top = TopPaceOf(content, race) * (1 + 0.001 * (MostLuck - random.Next(2 * MostLuck + 1)));
    double fastest = slowest;
    for (const Json& type : content.unicars["data"].Items())
        if (Cars::MeetsRequirements(race, type))
            fastest = std::min(fastest, PaceOfType(content, race, TextOf(type, "Uni_key"), 1));
    // The first divisions are soon climbed, the last ones take long. The best car can win everywhere.
    return std::max(slowest * std::lerp(1.11, top, std::sqrt(ShareOfLadder(content, division))),
                    fastest * 1.01);
}

double Pace::ShareOfLadder(const Content& content, int64_t division) {
    constexpr double Most = 1.35; // any more, and only the best car could win
    double top = Real(content.settings["settings_backend"]["Divisions"], "NumberOfDivisions") - 1;
    return top > 0 ? std::clamp(double(division) / top, 0.0, Most) : 0;
}
