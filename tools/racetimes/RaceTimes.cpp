#include "engine/core/math/Random.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/files/Files.h"
#include "game/data/cars/Car.h"
#include "services/backend/Values.h"
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/racing/Pace.h"
#include "tools/figures/play/PlayedGame.h"
#include "tools/racer/Habits.h"
#include "tools/racer/Trial.h"
#include <climits>
#include <cmath>
#include <iostream>
#include <map>

static float Drive(const Json& plan, const Json& car, const Thumb::Habit& habit) {
    Random::Seed(1);
    Trial trial(Trial::RaceOn(TextOf(plan, "track"), int(Whole(plan, "laps")), Flag(plan, "reversed"),
                              TextOf(plan, "special")),
                Car::GetCarFromGSData(car));
    return trial.Drive(habit, 0.04).value_or(INFINITY);
}

// With its points spread evenly. Strong cars are faster when they lift late.
static std::string TimeOf(const Content& content, const Json& plan, const Json& type, int level) {
    Json car = Cars::Describe(content, {{"unicar", type}, {"color", "FFFFFF"}, {"level", level}}, "trial");
    for (auto& [stat, points] : car["stats"].EditMembers()) points = level - 1;
    float time = std::min(Drive(plan, car, Habits::Skilled()),
                          Drive(plan, car, Habits::Skilled(Habits::Timing{16, 18, 30, 24})));
    if (std::isinf(time)) throw Error(TextOf(plan, "name") + ": " + type.ToText() + " did not finish");
    return Culture::Invariant().Format(time, "0.0");
}

static std::string TimesOf(const Content& content, const Json& plan) {
    int topLevel = int(content.Setting("car_settings", "max_car_level"));
    std::string text;
    for (int count = 0; const Json& unicar : content.unicars["data"].Items()) {
        const Json& type = unicar["Uni_key"];
        text += count == 0 ? "\n    " : count % 4 == 0 ? ",\n    " : ", ";
        text += type.ToText() + ": [" + TimeOf(content, plan, type, 1) + ", " +
                TimeOf(content, plan, type, topLevel) + "]";
        ++count;
    }
    return text;
}

// Drives every type of car, new and at its top level, through every course of the backend's races.
int main() try {
    Clock::UseVirtualTime(1800000000000);
    PlayedGame game;
    StandIns::Running().backend.toLose = INT_MAX; // a refused result would lead away from the track
    const Content content(Folders::BuiltIn());
    std::map<std::string, Json> courses;
    for (const char* kind : {"races", "specialRaces"})
        for (const Json& plan : content.races[kind].Items())
            courses.emplace(Pace::CourseName(Pace::CourseOf(plan)), plan);
    std::string text;
    for (auto& [name, plan] : courses) {
        text += (text.empty() ? "{\n  \"" : ",\n  \"") + name + "\": {" + TimesOf(content, plan) + "\n  }";
        std::cout << name << std::endl;
    }
    if (!Files::Write("backend/race_times.json", text + "\n}\n", Folders::BuiltIn()))
        throw Error("the times cannot be written");
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
