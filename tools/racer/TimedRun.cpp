#include "tools/racer/TimedRun.h"
#include "engine/core/math/Random.h"
#include "game/data/cars/Car.h"
#include "services/backend/Values.h"
#include "services/backend/rules/Cars.h"
#include "tools/racer/Trial.h"
#include <cmath>

float TimedRun(const Content& content, const Json& plan, const Json& type, int level, Thumb::Habit habit) {
    Random::Seed(1);
    Json car = Cars::Describe(content, {{"unicar", type}, {"color", "FFFFFF"}, {"level", level}}, "trial");
    for (auto& [stat, points] : car["stats"].EditMembers()) points = level - 1;
    Trial trial(Trial::RaceOn(TextOf(plan, "track"), int(Whole(plan, "laps")), Flag(plan, "reversed"),
                              TextOf(plan, "special")),
                Car::GetCarFromGSData(car));
    return trial.Drive(std::move(habit), 0.04).value_or(INFINITY);
}
